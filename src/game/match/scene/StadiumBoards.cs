using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows what the boards round the pitch are rented for, a new picture every half minute. Without a partner they keep the stadium's own words.</summary>
public sealed class StadiumBoards : Singleton<StadiumBoards>, IGameMessageReceiver
{
	const float Seconds = 30;

	/// <summary>The boards' own picture, which has so many strips below each other.</summary>
	const string BoardTextureName = "/boards";

	const int Strips = 8, StripWidth = 1024, StripHeight = 128;

	Texture? shown;
	bool started;

	/// <summary>Once the configuration has told whether there is a partner, and the player what he allows.</summary>
	public void Start()
	{
		if (Partners.Instance.Boards is not { } partner || started)
			return;
		started = true;
		partner.Start(Archive.GetAdvertisePermission() == "Accept");
		Enter();
		Timer.Register(Seconds, Next, isLooped: true);
	}

	public void ReciveMessage(IMessage message)
	{
		if (started && message.OpCode() == OPCODE_GAME.MsgSwitchScene)
			Enter();
	}

	/// <summary>The career's places have none.</summary>
	static bool HasBoards => !GameSceneManager.IsPveScene(Constants.ArtSceneName);

	void Enter()
	{
		if (!HasBoards)
			return;
		ApplyTexture();
		// A friend may have called him into another stadium than the one he has chosen.
		Partners.Instance.Boards?.Enter(GameSceneManager.CurrentScene - (int)GameSceneManager.SceneName.Art01 + 1);
		Next();
	}

	void Next()
	{
		if (HasBoards)
			Partners.Instance.Boards?.Picture(0, picture =>
			{
				shown = picture is { Width: StripWidth, Height: StripHeight } ? Repeat(picture) : null;
				ApplyTexture();
			});
	}

	static Texture Repeat(Texture strip)
	{
		var pixels = new byte[StripWidth * StripHeight * Strips * 4];
		for (var i = 0; i < Strips; i++)
			strip.Data[..(pixels.Length / Strips)].CopyTo(pixels.AsSpan(i * pixels.Length / Strips));
		return new(StripWidth, StripHeight * Strips, pixels) { Name = "rented boards" };
	}

	void ApplyTexture()
	{
		foreach (var board in Scenes.Find(Constants.ArtSceneName)?.AllBelow<MeshRenderer>() ?? [])
			if (board.TexturePath?.EndsWith(BoardTextureName, StringComparison.Ordinal) == true)
				board.Texture = shown;
	}
}
