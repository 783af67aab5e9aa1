using Engine;

namespace ZT4.Client;

/// <summary>
/// Leaves transparent copies of a moving character behind. A new copy appears five times per second and fades after half a second.
/// </summary>
public sealed class AboutVFXGhostTrail : Component
{
	const float intervalTime = 0.2f, lifeTime = 0.5f, fadeTime = 0.3f;

	static readonly Colour tint = new(0.55f, 0.85f, 1, 0.35f);

	readonly List<(MeshRenderer Ghost, float Born)> ghostList = [];
	float updateTime;

	[NoCopy]
	public bool openGhostTrail { get; set; }

	public int Count => ghostList.Count;

	protected override void OnLateUpdate()
	{
		if (openGhostTrail && (updateTime += Clock.Delta) >= intervalTime)
		{
			updateTime = 0;
			if (Get<SkinnedRenderer>() is { Mesh: not null } body)
				ghostList.Add((CreateGhost(body), Clock.Now));
		}
		for (var i = ghostList.Count - 1; i >= 0; i--)
		{
			var (ghost, createdAt) = ghostList[i];
			var fadeProgress = (Clock.Now - createdAt - lifeTime) / fadeTime;
			if (fadeProgress > 1 || ghost.Gone)
			{
				ghost.Node.Destroy();
				ghostList.RemoveAt(i);
			}
			else if (fadeProgress > 0)
				ghost.Colour = tint.WithAlpha(tint.A * (1 - fadeProgress));
		}
	}

	protected override void OnDestroyed()
	{
		foreach (var (ghost, _) in ghostList)
			ghost.Node.Destroy();
	}

	/// <summary>Copies the character in its current pose.</summary>
	static SkinnedRenderer CreateGhost(SkinnedRenderer body)
	{
		var node = Node.Create("Ghost");
		node.Layer = body.Node.Layer;
		var ghost = node.Add<SkinnedRenderer>();
		ghost.Freeze(body);
		(ghost.Colour, ghost.Glow) = (tint, 1);
		return ghost;
	}
}
