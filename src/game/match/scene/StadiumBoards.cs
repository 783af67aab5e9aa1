using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows advertisements on the boards around the pitch and changes them every half minute. Without an advertising partner, the boards keep
/// the stadium's own texture.
/// </summary>
public sealed class StadiumBoards : Singleton<StadiumBoards>, IGameMessageReceiver
{
	const float ChangeInterval = 30;

	/// <summary>The name of the texture that the boards show when there are no advertisements.</summary>
	const string BoardTextureName = "/boards";

	const int StripCount = 8, StripWidth = 1024, StripHeight = 128;

	Texture? currentAd;
	bool hasStarted;

	/// <summary>
	/// Starts showing advertisements on the boards around the pitch. Call this when the configuration is loaded and the player has accepted or
	/// refused personalised ads.
	/// </summary>
	public void Start()
	{
		if (Partners.Instance.Boards is not { } partner || hasStarted)
			return;
		hasStarted = true;
		partner.Start(Archive.GetAdvertisePermission() == "Accept");
		OnStadiumEntered();
		Timer.Register(ChangeInterval, ShowNextAd, isLooped: true);
	}

	public void ReciveMessage(IMessage message)
	{
		if (hasStarted && message.OpCode() == OPCODE_GAME.MsgSwitchScene)
			OnStadiumEntered();
	}

	/// <summary>Whether the current stadium has advertising boards. Career stadiums don't.</summary>
	static bool HasBoards => !GameSceneManager.IsPveScene(Constants.ArtSceneName);

	void OnStadiumEntered()
	{
		if (!HasBoards)
			return;
		ApplyTexture();
		// Use the stadium of the match, because it can differ from the one that the player has selected.
		Partners.Instance.Boards?.Enter(GameSceneManager.CurrentScene - (int)GameSceneManager.SceneName.Art01 + 1);
		ShowNextAd();
	}

	void ShowNextAd()
	{
		if (HasBoards)
			Partners.Instance.Boards?.LoadImage(0, ad =>
			{
				currentAd = ad is { Width: StripWidth, Height: StripHeight } ? RepeatStrip(ad) : null;
				ApplyTexture();
			});
	}

	static Texture RepeatStrip(Texture strip)
	{
		var pixels = new byte[StripWidth * StripHeight * StripCount * 4];
		for (var i = 0; i < StripCount; i++)
			strip.PixelSpan[..(pixels.Length / StripCount)].CopyTo(pixels.AsSpan(i * pixels.Length / StripCount));
		return new(StripWidth, StripHeight * StripCount, pixels) { Name = "rented boards" };
	}

	void ApplyTexture()
	{
		foreach (var board in Scenes.Find(Constants.ArtSceneName)?.AllBelow<MeshRenderer>() ?? [])
			if (board.TexturePath?.EndsWith(BoardTextureName, StringComparison.Ordinal) == true)
				board.Texture = currentAd;
	}
}
