using System.Numerics;
using System.Text.Json;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The people in the stands: where they sit, and when they jump up for my goals and saves.</summary>
public sealed class SpectatorManager : Singleton<SpectatorManager>, IGameMessageReceiver
{
	/// <summary>Share of the seats whose people stand all the time.</summary>
	const float Calm = 0.35f;

	readonly List<Vector3> seats = [];
	int seatGroup;
	Tween? cheer;

	/// <summary>Seats of the present stadium, in the scene.</summary>
	public IReadOnlyList<Vector3> SpectatorPos
	{
		get
		{
			var group = GameSceneManager.GetDummy(Constants.ArtSceneName);
			if (group != seatGroup)
				ReadSeats(group);
			return seats;
		}
	}

	public int SpectatorPosLength => SpectatorPos.Count;

	void ReadSeats(int group)
	{
		seatGroup = group;
		seats.Clear();
		var numbers = JsonSerializer.Deserialize<float[]>(Assets.Load<string>($"SpectatorCustomization/spectatorDummyRoot{group}") ?? "[]")!;
		for (var i = 0; i + 2 < numbers.Length; i += 3)
			seats.Add(new(-numbers[i], numbers[i + 1], numbers[i + 2]));
	}

	/// <summary>Everybody up.</summary>
	public void SetGoal()
	{
		cheer?.Kill();
		var from = Crowd.Cheer;
		cheer = Tween.Run(4, t => Crowd.Cheer = t < 0.1f ? from + (1 - from) * t * 10 : t < 0.7f ? 1 : 1 - (1 - Calm) * (t - 0.7f) / 0.3f).With(Ease.Linear);
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgSwitchScene:
				var scene = ((ClientInnerMsg)message).Get<string>("nowSceneName") ?? "";
				Crowd.Visible = Game.Instance.GameType is not (GAME_TYPE.GAME_PVE or GAME_TYPE.GAME_GUID) && !GameSceneManager.IsPveScene(scene);
				break;
			case OPCODE_GAME.OpRoundFinished:
				if (((RoundFinishedMsg)message).RoundRet?.IsGoal == (Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING))
					SetGoal();
				break;
		}
	}
}
