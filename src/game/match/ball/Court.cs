using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The pitch and the wind over it.</summary>
public sealed class Court : Entity
{
	static readonly Vector3 SceneSize = new(39, 0, 60);

	/// <summary>This round's wind in scene axes: x sideways, y up, z towards the goal.</summary>
	[NoCopy]
	public Vector3 WinDir { get; set; }

	/// <summary>Length, width and height in game units.</summary>
	public Vector3 CourtSize { get; } = Vector3.Abs(CoordinateSysExt.ToMyVector3(SceneSize));

	public static Court? GetCourt() => EntityManager.Instance.GetEntity(Etype.Court) as Court;

	public override Etype GetEntityType() => Etype.Court;

	/// <summary>The strength that players read.</summary>
	public float GetDisplayWind() => WinDir.ResetY().Length() / 10;

	/// <summary>What the wind does to a ball, in game units per square millisecond.</summary>
	public Vector3 WindAcceleration => new Vector3(WinDir.Z, -WinDir.X, WinDir.Y) / 1_000_000;

	/// <summary>This round's kick spot.</summary>
	public Vector3 GetPenaltyMarkPos() =>
		Enum.TryParse<Dummys.DummyType>("DummyBall" + Game.Instance.BallPosIndex, out var spot) && Dummys.Instance.GetDummyTransform(spot) is { } mark
			? mark.GetPosition() : Vector3.Zero;
}
