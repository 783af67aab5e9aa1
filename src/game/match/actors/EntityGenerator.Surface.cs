using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Controls jersey numbers, light effects and transparency of the players.
partial class EntityGenerator
{
	readonly Dictionary<MeshRenderer, Colour> originalColours = [];
	float myOpacity = 1, oppOpacity = 1;

	public void MyPlayerPrintNumber() => MyBuild.PrintNumber([NumberOn(Part.Jersey), NumberOn(Part.Shorts)]);

	static uint NumberOn(Part part) => Equip.GetJerseyRecord(Equip.GetUsingJerseyId(part))?.NumberId ?? 0;

	/// <summary>Prints the number of a single garment.</summary>
	public void MyPlayerPrintNumber(Appearance appearance)
	{
		if (Equip.JerseyRecords?.Find(r => Equip.GetJerseyBaseData(r.JerseyId)?.AppearanceId == appearance.id)?.NumberId is { } number and not 0)
			MyBuild.PrintNumber(appearance.part == Part.Jersey ? [number, 0] : [0, number], number, appearance.part);
	}

	/// <summary>Plays a two-second shine effect on the local player's boots, gloves or ball. Other items don't have this effect.</summary>
	public void MyPlayerShowFlowLight(Part part)
	{
		if (myBuild is not { } build)
			return;
		var offset = 0f;
		if (part is Part.Boots or Part.Gloves)
			Timer.Register(2, build.CloseFlowLight, onUpdate: elapsed => build.ShowFlowLight((offset += elapsed * 0.01f) + 0.6f, part));
		else if (part == Part.Ball && Ball.GetBall() is { } matchBall)
			Timer.Register(2, () => BuildAvatarCharacter.CloseFlowLight(matchBall.Node),
				onUpdate: elapsed => BuildAvatarCharacter.ShowFlowLight((offset += elapsed * 0.01f) + 0.6f, matchBall.Node));
	}

	public float GetOpacity(bool isMy) => isMy ? myOpacity : oppOpacity;

	/// <param name="transparent">The opacity of the player; 1 is fully opaque</param>
	public void Transparentize(bool isMy, float transparent)
	{
		ref var opacity = ref isMy ? ref myOpacity : ref oppOpacity;
		if (MathF.Abs(transparent - opacity) < 0.001f || (isMy ? myBuild : oppBuild)?.skeleton is not { } figure)
			return;
		opacity = transparent;
		foreach (var renderer in figure.AllBelow<MeshRenderer>())
			if (transparent < 1 && renderer.Node.Active && renderer.Node.Layer != Layers.Particles)
			{
				originalColours.TryAdd(renderer, renderer.Colour);
				renderer.Colour = originalColours[renderer].WithAlpha(originalColours[renderer].A * transparent);
			}
			else if (transparent >= 1 && originalColours.Remove(renderer, out var original))
				renderer.Colour = original;
		// Remove items that the player no longer wears.
		foreach (var destroyed in originalColours.Keys.Where(static r => r.Gone).ToArray())
			originalColours.Remove(destroyed);
	}
}
