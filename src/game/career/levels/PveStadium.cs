using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The walls and fences around the pitch in career mode, which make a sound when the ball hits them.</summary>
public sealed class PveStadium : Entity
{
	const string FenceName = "ColFence";

	readonly List<Node> walls = [];

	public override Etype GetEntityType() => Etype.PveEntity10;

	protected override void OnEnabled()
	{
		base.OnEnabled();
		EntityManager.Instance.RegisterEntity(this);
	}

	protected override void OnDisabled()
	{
		base.OnDisabled();
		EntityManager.Instance.RemoveEntityIfExsit(this);
	}

	/// <summary>
	/// Returns the walls around the pitch. Each wall is a node whose name starts with "Col" and whose scale is the size of the wall.
	/// </summary>
	public override List<Box> GetAllBoxColliders()
	{
		if (walls.Count > 0)
			return boxes;
		walls.AddRange(CoordinateSysExt.GetChilds(Node, static n => n.Name.StartsWith("Col", StringComparison.Ordinal)) ?? []);
		foreach (var wall in walls)
			boxes.Add(new() { Center = wall.Position, Rotation = wall.Rotation, Extends = wall.Scale / 2 });
		return boxes;
	}

	/// <summary>Plays a sound when the ball hits a wall.</summary>
	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not BallCollideEdgeMsg { Who: Etype.Ball, HitPoint: [var x, var y, var z] })
			return;
		var hitPosition = CoordinateSysExt.ToEngineVector3(new(x, y, z));
		var nearest = Enumerable.Range(0, boxes.Count)
			.MinBy(i => Vector3.Distance(hitPosition,
				Vector3.Clamp(hitPosition, boxes[i].Center - boxes[i].Extends, boxes[i].Center + boxes[i].Extends)));
		SoundsManger.Instance.Play(walls[nearest].Name == FenceName ? SoundID.Ball_Hit_Net : SoundID.Ball_Hit_Bar, false, false);
	}
}
