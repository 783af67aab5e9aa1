using Engine;

namespace ZT4.Client;

// Changes the player's mouth while they celebrate or are sad.
partial class Player
{
	const string MouthLayer = "mouth", MouthFolder = "CharacterCustomization/Player/Textures/mouth/";
	const string HappyMouth = MouthFolder + "mouth04", SadMouth = MouthFolder + "mouth05";

	static readonly Dictionary<string, string> mouthByAnimation = new(
	[
		.. MapToMouth(HappyMouth, [AnimationId.PlayerGameWin01, AnimationId.PlayerGameWinLoop,
			.. ClipsBetween(AnimationId.StRoundWin01, AnimationId.GkRoundWin04)]),
		.. MapToMouth(SadMouth, [AnimationId.PlayerGameLose01, AnimationId.PlayerGameLoseLoop,
			.. ClipsBetween(AnimationId.PlayerRoundLose01, AnimationId.PlayerRoundLose04)]),
	]);

	/// <summary>The player's normal mouth texture, which is restored after a happy or sad animation.</summary>
	Texture? ownMouth;

	/// <summary>Whether the player has a sad mouth in every animation, because they have lost a career level.</summary>
	[NoCopy]
	public bool IsSad { get; set; }

	static IEnumerable<AnimationId> ClipsBetween(AnimationId from, AnimationId to) =>
		Enum.GetValues<AnimationId>().Where(id => id >= from && id <= to);

	static IEnumerable<KeyValuePair<string, string>> MapToMouth(string mouth, IEnumerable<AnimationId> ids) =>
		ids.Select(id => KeyValuePair.Create(AnimationIdToName(id), mouth));

	/// <summary>Loads the mouth textures before a match, so that they don't delay a shot.</summary>
	public static void PreloadMouths() => Assets.Preload<Texture>(HappyMouth, SadMouth);

	protected override void PrepareAnimation(string stateName)
	{
		base.PrepareAnimation(stateName);
		var moodMouth = mouthByAnimation.GetValueOrDefault(stateName) ?? (IsSad ? SadMouth : null);
		if (moodMouth == null && ownMouth == null
			|| GetModel()?.Child("Dummy_head")?.GetBelow<MeshRenderer>() is not { } head
			|| !head.Textures.TryGetValue(MouthLayer, out var currentMouth))
			return;
		if (moodMouth != null)
		{
			ownMouth ??= currentMouth;
			head.Textures[MouthLayer] = Assets.Load<Texture>(moodMouth) ?? ownMouth;
			return;
		}
		// If the player's head has been replaced during the celebration, don't restore the mouth, because the new head already has the
		// normal one.
		if (currentMouth == Assets.Load<Texture>(HappyMouth) || currentMouth == Assets.Load<Texture>(SadMouth))
			head.Textures[MouthLayer] = ownMouth!;
		ownMouth = null;
	}
}
