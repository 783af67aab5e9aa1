using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The emojis of a match: a grid to choose from, and the bubbles beside the players' heads.</summary>
/// <remarks>
/// "Emotion" in names means an emoji, and an "Emotext" is an emoji that shows words. Templates, tables and sounds use these names, too.
/// </remarks>
public sealed class GW_Emotion : WidgetBase
{
	/// <summary>The pause between two emojis and how long a bubble stays, in seconds.</summary>
	const float Cooldown = 5, DurationTime = 2;

	const float SkillFade = 0.6f;

	/// <summary>Volume at which a word from the opponent is heard.</summary>
	const float OpponentVolume = 0.5f;

	/// <summary>Below this height a bubble would stand in the ground.</summary>
	const float MinBubbleHeight = 0.4f;

	/// <summary>Share of the picture's height above which a bubble would cover the score board.</summary>
	const float MaxBubbleHeight = 0.75f;

	/// <summary>The same from the picture's left or right edge to the middle of a bubble that is still whole.</summary>
	const float EdgeMargin = 0.15f;

	/// <summary>Metres from the head to a bubble beside it. A keeper has to see the shooter, so there it stands well aside; after a kick one sees their faces.</summary>
	const float HeadOffset = 0.35f, ShooterOffset = 2.2f, FaceOffset = 0.65f;

	/// <summary>Metres above a far keeper's head: whoever shoots aims at the goal round him.</summary>
	const float KeeperOffset = 1.4f;

	/// <summary>Metres before the camera; what is nearer stands beside it and cannot be seen.</summary>
	const float MinDistance = 0.5f;

	/// <summary>Of a bubble at the loser's small picture, and how far up the picture's edge it stands.</summary>
	const float LoserBubbleScale = 0.7f, LoserBubblePosition = 0.25f;

	sealed class Side
	{
		public Node? Bubble, SkillEffect;
		public Timer? End;
	}

	readonly Side mine = new(), opponents = new();
	Node? emotionGrid;
	Button? emotionBtn;

	static DataCenter Data => DataCenter.Instance;

	static MatchSession Match => Game.Instance.Session;

	static bool IsReplay => FrameManager.Instance.Replaying;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		EmotionFun();
	}

	void EmotionFun()
	{
		emotionGrid = Node.FindChildRecursive("Grid");
		ShowGrid(Match.isOpenEmotion);
		emotionBtn = Node.Get<Button>("EmotionBtn");
		if (emotionBtn == null)
			return;
		if (emotionBtn.Node.GetBelow<Image>() is { } image)
			image.Alpha = DebugViewManagaer.Instance.ShowEmotion ? 1 : 0;
		emotionBtn.SetClick(() =>
		{
			Match.isOpenEmotion = emotionGrid is { Active: false };
			ShowGrid(Match.isOpenEmotion);
			Node.Parent?.ToFront();
		});
		foreach (var button in emotionGrid?.AllBelow<Button>() ?? [])
			if (Enum.IsDefined(typeof(EmojiType), button.Node.Name))
				button.SetClick(() => Emotion(button.Node.Name));
	}

	void ShowGrid(bool show)
	{
		if (emotionGrid != null)
			emotionGrid.Active = show;
	}

	public void Emotion(string emotionName)
	{
		(Match.isOpenEmotion, Match.HaveUseEmotion) = (false, true);
		if (emotionBtn is { } button)
		{
			button.Interactable = false;
			Timer.Register(Cooldown, () => button.Interactable = true, autoDestroyOwner: button);
		}
		Game.Instance.SendExternalMsg(new EmojiMsg { Emoji = Enum.Parse<EmojiType>(emotionName), UserId = Data.MyPlayerMsg?.BasicData?.Id ?? 0 });
		ShowGrid(false);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpStartShooting or OPCODE_GAME.OpStartGoalkeeping:
				if (Game.Instance.GameType is not (GAME_TYPE.GAME_GUID or GAME_TYPE.GAME_PVE))
					Actived = DebugViewManagaer.Instance.ShowEmotion;
				break;
			case OPCODE_GAME.OpSendemoji when message is EmojiMsg emoji:
				Show(emoji);
				break;
		}
	}

	void Show(EmojiMsg emoji)
	{
		if (IsReplay)
		{
			Actived = false;
			Remove(mine);
			Remove(opponents);
			return;
		}
		if (!Actived || ScoreBoard.Instance == null || myPlayer == null || oppPlayer == null)
			return;

		var isMine = emoji.UserId == Data.MyPlayerMsg?.BasicData?.Id;
		var player = isMine ? myPlayer : oppPlayer;
		var side = isMine ? mine : opponents;
		// Part of the protocol, although none of the current skills send it.
		if (emoji.Emoji == EmojiType.EffectPowerKick)
			ShowSkillEffect(side, player, isMine ? 0.2f : 0.4f);
		else
			ShowBubble(side, emoji.Emoji);
	}

	// Bubbles stand in the scene and hang on nothing, so that they can turn to the camera.
	void ShowBubble(Side side, EmojiType emoji)
	{
		Remove(side);
		if (ResourceManager.Instance.Load<Node>("UIPrefab/Emotion/EmotionObj")?.Copy(ViewManager.Instance.MainCanvas) is not { } bubble)
			return;
		side.Bubble = bubble;
		var name = emoji.ToString();
		var isText = name.StartsWith("Emotext");
		var shown = isText ? $"myTextEmoBg_{name["Emotext".Length..]}" : "myEmoBg";
		foreach (var ground in bubble.Children)
			ground.Active = ground.Name == shown;
		if (!isText)
			foreach (var picture in bubble.FindChildRecursive(shown)?.AllBelow<Image>().Where(i => i.Node.Name.StartsWith("Sprite")) ?? [])
				picture.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Emoji/" + name);
		bubble.LocalScale = new(0.3f);
		Tween.Scale(bubble, new(VC_RoundResult.Loser?.Player == (side == mine ? myPlayer : oppPlayer) ? LoserBubbleScale : 1), 0.25f).With(Ease.Spring);
		side.End = RegisterTimer(DurationTime, () => Remove(side));
		// My own was a key that I have heard, and nothing disturbs a ball in flight.
		if (side == opponents && Ball.GetBall() is not { BallState: BallState.Flying })
			SoundsManger.Instance.Play(SoundID.Hint, volume: OpponentVolume);
		PlaceBubbles();
	}

	static void Remove(Side side)
	{
		Timer.Cancel(side.End);
		side.Bubble.Live()?.Destroy();
		(side.End, side.Bubble) = (null, null);
	}

	void ShowSkillEffect(Side side, Player player, float scale)
	{
		side.SkillEffect.Live()?.Destroy();
		if (ResourceManager.Instance.Load<Node>("UIPrefab/Emotion/SkillEmotionObj")?.Copy(ViewManager.Instance.MainCanvas) is not { } effect)
			return;
		side.SkillEffect = effect;
		effect.LocalScale = new(scale * 5);
		PlaceBeside(effect, player, Vector3.UnitY * HeadOffset);
		var group = effect.GetOrAdd<CanvasGroup>();
		group.Alpha = 0;
		Tween.Fade(group, 145 / 255f, SkillFade).Loop(2).OnDone(effect.Destroy);
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		emotionBtn?.Node.SetShown(ViewManager.Instance.CurrentViewID switch
		{
			// While the ball flies and until it is judged, the near corner of the goal lies there.
			ViewID.GameView7 => Ball.GetBall() is not { BallState: not BallState.Ready },
			// Nobody would hear it any more.
			ViewID.ResultView => false,
			_ => true,
		});
		if (ViewManager.Instance.CurrentViewID == ViewID.ResultView)
			ShowGrid(false);
		PlaceBubbles();
		if (Pointer.Phase == PointerPhase.Began && emotionGrid is { Active: true } && UIPointer.Over == null)
			ShowGrid(Match.isOpenEmotion = false);
	}

	void PlaceBubbles()
	{
		if (mine.Bubble.Live() is { } my && myPlayer != null)
			PlaceBubble(my, myPlayer);
		if (opponents.Bubble.Live() is { } opp && oppPlayer != null)
			PlaceBubble(opp, oppPlayer);
	}

	// The large picture shows the winner; the loser speaks from his own.
	static void PlaceBubble(Node bubble, Player player)
	{
		if (VC_RoundResult.Loser is not { } loser || loser.Player != player || loser.Picture.Live() is not { ActiveInTree: true } picture)
		{
			PlaceBeside(bubble, player, ViewManager.Instance.CurrentViewID != ViewID.GameView7 ? -Vector3.UnitX * FaceOffset
				: player != Player.GetOppPlayer() ? -Vector3.UnitX * HeadOffset
				: player.IsShooter ? Vector3.UnitX * ShooterOffset : Vector3.UnitY * KeeperOffset);
			return;
		}
		bubble.Active = true;
		bubble.Position = picture.Position + new Vector3(-picture.Rect!.Width / 2, picture.Rect.Height * LoserBubblePosition, 0) / Canvas.UnitsPerWorld;
		CoordinateSysExt.ResetZ(bubble);
	}

	/// <param name="side">metres from the player's head, as the current camera sees it</param>
	static void PlaceBeside(Node thing, Player player, Vector3 side)
	{
		if (CameraManager.Instance!.CurrentCamera is not { } camera || Canvas.Main is not { } shown)
			return;
		var head = player.Node.FindChildRecursive("Bip01 Head")?.Position ?? player.Node.Position;
		head.Y = MathF.Max(head.Y, MinBubbleHeight);
		var screen = camera.WorldToScreen(head + Vector3.Transform(side, camera.Node.Rotation));
		thing.Active = screen.Z > MinDistance;
		var edge = Screen.Height * EdgeMargin;
		thing.Position = shown.ScreenToWorld(new(MathF.Max(edge, MathF.Min(screen.X, Screen.Width - edge)), MathF.Min(screen.Y, Screen.Height * MaxBubbleHeight)));
		CoordinateSysExt.ResetZ(thing);
	}

	public override void OnClose()
	{
		base.OnClose();
		Remove(mine);
		Remove(opponents);
	}
}
