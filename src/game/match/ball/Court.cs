using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The pitch and its wind.</summary>
public sealed class Court : Entity
{
	static readonly Vector3 SceneSize = new(39, 0, 60);

	/// <summary>The wind of this round, in world coordinates: X is sideways, Y is up and Z is towards the goal.</summary>
	[NoCopy]
	public Vector3 WinDir { get; set; }

	/// <summary>The length, width and height of the pitch, in centimetres.</summary>
	public Vector3 CourtSize { get; } = Vector3.Abs(CoordinateSysExt.ToMyVector3(SceneSize));

	public static Court? GetCourt() => EntityManager.Instance.GetEntity(Etype.Court) as Court;

	public override Etype GetEntityType() => Etype.Court;

	/// <summary>Returns the wind strength that is shown to the player, in kilometres per hour.</summary>
	public float GetDisplayWind() => WinDir.ResetY().Length() / 10;

	/// <summary>How much the wind accelerates the ball, in centimetres per square millisecond.</summary>
	public Vector3 WindAcceleration => new Vector3(WinDir.Z, -WinDir.X, WinDir.Y) / 1_000_000;

	/// <summary>Returns the position of this round's kick spot.</summary>
	public Vector3 GetPenaltyMarkPos() =>
		Enum.TryParse<Dummys.DummyType>("DummyBall" + Game.Instance.BallPosIndex, out var spot) && Dummys.Instance.GetDummyTransform(spot) is { } mark
			? mark.GetPosition() : Vector3.Zero;
}
