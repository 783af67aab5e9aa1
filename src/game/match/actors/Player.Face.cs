using Engine;

namespace ZT4.Client;

// Changes the player's mouth while they celebrate or are sad.
partial class Player
{
	const string Layer = "mouth", Mouths = "CharacterCustomization/Player/Textures/mouth/";
	const string HappyMouth = Mouths + "mouth04", SadMouth = Mouths + "mouth05";

	static readonly Dictionary<string, string> mouthByAnimation = new(
	[
		.. Named(HappyMouth, [AnimationId.PlayerGameWin01, AnimationId.PlayerGameWinLoop,
			.. Between(AnimationId.StRoundWin01, AnimationId.GkRoundWin04)]),
		.. Named(SadMouth, [AnimationId.PlayerGameLose01, AnimationId.PlayerGameLoseLoop,
			.. Between(AnimationId.PlayerRoundLose01, AnimationId.PlayerRoundLose04)]),
	]);

	/// <summary>The player's normal mouth texture, which is restored after a happy or sad animation.</summary>
	Texture? ownMouth;

	/// <summary>Whether the player has a sad mouth in every animation, because they have lost a career level.</summary>
	[NoCopy]
	public bool IsSad { get; set; }

	static IEnumerable<AnimationId> Between(AnimationId from, AnimationId to) => Enum.GetValues<AnimationId>().Where(id => id >= from && id <= to);

	static IEnumerable<KeyValuePair<string, string>> Named(string mouth, IEnumerable<AnimationId> ids) =>
		ids.Select(id => KeyValuePair.Create(AnimationIdToName(id), mouth));

	/// <summary>Loads the mouth textures before a match, so that they don't delay a shot.</summary>
	public static void PreloadMouths() => Assets.Preload<Texture>(HappyMouth, SadMouth);

	protected override void Prepare(string stateName)
	{
		base.Prepare(stateName);
		var mood = mouthByAnimation.GetValueOrDefault(stateName) ?? (IsSad ? SadMouth : null);
		if (mood == null && ownMouth == null
			|| GetModel()?.Child("Dummy_head")?.GetBelow<MeshRenderer>() is not { } head || !head.Textures.TryGetValue(Layer, out var shown))
			return;
		if (mood != null)
		{
			ownMouth ??= shown;
			head.Textures[Layer] = Assets.Load<Texture>(mood) ?? ownMouth;
			return;
		}
		// If the player's head has been replaced during the celebration, don't restore the mouth, because the new head already has the
		// normal one.
		if (shown == Assets.Load<Texture>(HappyMouth) || shown == Assets.Load<Texture>(SadMouth))
			head.Textures[Layer] = ownMouth!;
		ownMouth = null;
	}
}
