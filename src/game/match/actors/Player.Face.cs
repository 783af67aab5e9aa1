using Engine;

namespace ZT4.Client;

// Who cheers laughs, and who grieves does not smile, whatever mouth he has chosen.
partial class Player
{
	const string Mouths = "CharacterCustomization/Player/Textures/mouth/", HappyMouth = Mouths + "mouth04", SadMouth = Mouths + "mouth05", Layer = "mouth";

	static readonly Dictionary<string, string> mouthByAnimation = new(
	[
		.. Named(HappyMouth, [AnimationId.PlayerGameWin01, AnimationId.PlayerGameWinLoop, .. Between(AnimationId.StRoundWin01, AnimationId.GkRoundWin04)]),
		.. Named(SadMouth, [AnimationId.PlayerGameLose01, AnimationId.PlayerGameLoseLoop, .. Between(AnimationId.PlayerRoundLose01, AnimationId.PlayerRoundLose04)]),
	]);

	/// <summary>The mouth that he has chosen, while another one is shown.</summary>
	Texture? ownMouth;

	/// <summary>He has lost, and does not smile at rest either.</summary>
	[NoCopy]
	public bool IsSad { get; set; }

	static IEnumerable<AnimationId> Between(AnimationId from, AnimationId to) => Enum.GetValues<AnimationId>().Where(id => id >= from && id <= to);

	static IEnumerable<KeyValuePair<string, string>> Named(string mouth, IEnumerable<AnimationId> ids) => ids.Select(id => KeyValuePair.Create(AnimationIdToName(id), mouth));

	/// <summary>Reads the mouths while a match is prepared, so that no kick has to wait for them.</summary>
	public static void PreloadMouths() => Assets.Preload<Texture>(HappyMouth, SadMouth);

	protected override void Prepare(string stateName)
	{
		base.Prepare(stateName);
		var mood = mouthByAnimation.GetValueOrDefault(stateName) ?? (IsSad ? SadMouth : null);
		if (mood == null && ownMouth == null || GetModel()?.Child("Dummy_head")?.GetBelow<MeshRenderer>() is not { } head || !head.Textures.TryGetValue(Layer, out var shown))
			return;
		if (mood != null)
		{
			ownMouth ??= shown;
			head.Textures[Layer] = Assets.Load<Texture>(mood) ?? ownMouth;
			return;
		}
		// A head that was made anew meanwhile has brought its own.
		if (shown == Assets.Load<Texture>(HappyMouth) || shown == Assets.Load<Texture>(SadMouth))
			head.Textures[Layer] = ownMouth!;
		ownMouth = null;
	}
}
