using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Lets the players of a match send each other emojis and short texts. "Emotion" in names means an emoji, for example in templates, tables
/// and sounds.
/// </summary>
public sealed class GW_Emotion : WidgetBase
{
	/// <summary>The minimum time between two emojis from the local player, in seconds.</summary>
	const float Cooldown = 5;

	/// <summary>How long a speech bubble stays visible, in seconds.</summary>
	const float BubbleTime = 2;

	const float SkillFade = 0.6f;

	/// <summary>The volume of the sound that announces an emoji from the opponent.</summary>
	const float OpponentVolume = 0.5f;

	/// <summary>The minimum height of a speech bubble above the ground, in metres.</summary>
	const float MinBubbleHeight = 0.4f;

	/// <summary>
	/// The highest position of a speech bubble on the screen, as a share of the screen's height. Further up, it would cover the scoreboard.
	/// </summary>
	const float MaxBubbleScreenY = 0.75f;

	/// <summary>
	/// The highest position of a speech bubble while the result of a shot is visible, as a share of the screen's height. Further up, it would
	/// cover the result.
	/// </summary>
	const float MaxBubbleScreenYBelowResult = 0.59f;

	/// <summary>How quickly speech bubbles make room for the result of a shot, as a share of the screen's height per second.</summary>
	const float MakeRoomSpeed = 1;

	/// <summary>
	/// The minimum distance between a speech bubble's centre and the left or right edge of the screen, relative to the screen's height.
	/// </summary>
	const float EdgeMargin = 0.15f;

	/// <summary>How far from the local player's head their speech bubble appears during a shot, in metres.</summary>
	const float HeadOffset = 0.35f;

	/// <summary>
	/// How far from the opposing shooter's head the speech bubble appears, in metres, so that it doesn't hide the shooter from the keeper.
	/// </summary>
	const float ShooterOffset = 2.2f;

	/// <summary>
	/// How far from a player's head the speech bubble appears before and after a shot, in metres. The camera is closer to the players then
	/// than during the shot.
	/// </summary>
	const float FaceOffset = 0.65f;

	/// <summary>How far above the opposing keeper's head the speech bubble appears, in metres, so that the shooter can see the goal.</summary>
	const float KeeperOffset = 1.4f;

	/// <summary>A speech bubble is hidden if its player is closer to the camera than this, in metres.</summary>
	const float MinDistance = 0.5f;

	/// <summary>The scale of the speech bubble for the loser of a round.</summary>
	const float LoserBubbleScale = 0.7f;

	/// <summary>How far above the centre of the loser's picture their speech bubble appears, as a share of the picture's height.</summary>
	const float LoserBubblePosition = 0.25f;

	sealed class PlayerEffects
	{
		public Node? Bubble, SkillEffect;
		public Timer? BubbleTimer;
	}

	readonly PlayerEffects myEffects = new(), oppEffects = new();
	Node? emotionGrid;
	Button? emotionBtn;
	float maxBubbleScreenY = MaxBubbleScreenY;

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
					// Don't set Actived, because it would bring the widgets in front of the pause menu.
					Node.Active = DebugViewManagaer.Instance.ShowEmotion;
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
			Remove(myEffects);
			Remove(oppEffects);
			return;
		}
		if (!Actived || ScoreBoard.Instance == null || myPlayer == null || oppPlayer == null)
			return;

		var isMine = emoji.UserId == Data.MyPlayerMsg?.BasicData?.Id;
		var player = isMine ? myPlayer : oppPlayer;
		var effects = isMine ? myEffects : oppEffects;
		// This old type of message shows the visual effect of a powerful kick instead of a speech bubble. The game no longer sends it.
		if (emoji.Emoji == EmojiType.EffectPowerKick)
			ShowSkillEffect(effects, player, isMine ? 0.2f : 0.4f);
		else
			ShowBubble(effects, emoji.Emoji);
	}

	void ShowBubble(PlayerEffects effects, EmojiType emoji)
	{
		Remove(effects);
		if (ResourceManager.Instance.Load<Node>("UIPrefab/Emotion/EmotionObj")?.Copy(ViewManager.Instance.MainCanvas) is not { } bubble)
			return;
		effects.Bubble = bubble;
		var name = emoji.ToString();
		var isText = name.StartsWith("Emotext");
		var backgroundName = isText ? $"myTextEmoBg_{name["Emotext".Length..]}" : "myEmoBg";
		foreach (var background in bubble.Children)
			background.Active = background.Name == backgroundName;
		if (!isText)
			foreach (var image in bubble.FindChildRecursive(backgroundName)?.AllBelow<Image>()
				.Where(i => i.Node.Name.StartsWith("Sprite")) ?? [])
				image.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Emoji/" + name);
		bubble.LocalScale = new(0.3f);
		var hasLost = VC_RoundResult.Loser?.Player == (effects == myEffects ? myPlayer : oppPlayer);
		Tween.Scale(bubble, new(hasLost ? LoserBubbleScale : 1), 0.25f).With(Ease.Spring);
		effects.BubbleTimer = RegisterTimer(BubbleTime, () => Remove(effects));
		// Only play a sound for emojis from the opponent, and never while the ball is flying.
		if (effects == oppEffects && Ball.GetBall() is not { BallState: BallState.Flying })
			SoundsManger.Instance.Play(SoundID.Hint, volume: OpponentVolume);
		PlaceBubbles();
	}

	static void Remove(PlayerEffects effects)
	{
		Timer.Cancel(effects.BubbleTimer);
		effects.Bubble.Live()?.Destroy();
		(effects.BubbleTimer, effects.Bubble) = (null, null);
	}

	void ShowSkillEffect(PlayerEffects effects, Player player, float scale)
	{
		effects.SkillEffect.Live()?.Destroy();
		if (ResourceManager.Instance.Load<Node>("UIPrefab/Emotion/SkillEmotionObj")?.Copy(ViewManager.Instance.MainCanvas) is not { } effect)
			return;
		effects.SkillEffect = effect;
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
			// Hide the emoji button while the ball is moving, because it would cover the near corner of the goal.
			ViewID.GameView7 => Ball.GetBall() is not { BallState: not BallState.Ready },
			// Hide the emoji button on the result screen, because the opponent no longer receives emojis there.
			ViewID.ResultView => false,
			_ => true,
		});
		if (ViewManager.Instance.CurrentViewID == ViewID.ResultView)
			ShowGrid(false);
		var speed = GoalResultText.GameResult_Text.Live() == null ? MakeRoomSpeed : -MakeRoomSpeed;
		maxBubbleScreenY = Math.Clamp(maxBubbleScreenY + speed * Clock.Delta, MaxBubbleScreenYBelowResult, MaxBubbleScreenY);
		PlaceBubbles();
		if (Pointer.Phase == PointerPhase.Began && emotionGrid is { Active: true } && UIPointer.Hovered == null)
			ShowGrid(Match.isOpenEmotion = false);
	}

	void PlaceBubbles()
	{
		if (myEffects.Bubble.Live() is { } my && myPlayer != null)
			PlaceBubble(my, myPlayer);
		if (oppEffects.Bubble.Live() is { } opp && oppPlayer != null)
			PlaceBubble(opp, oppPlayer);
	}

	// After a round, the loser is only visible in a small picture, so their speech bubble appears next to this picture.
	void PlaceBubble(Node bubble, Player player)
	{
		if (VC_RoundResult.Loser is not { } loser || loser.Player != player || loser.Picture.Live() is not { ActiveInTree: true } picture)
		{
			PlaceBeside(bubble, player, ViewManager.Instance.CurrentViewID != ViewID.GameView7 ? -Vector3.UnitX * FaceOffset
				: player != Player.GetOppPlayer() ? -Vector3.UnitX * HeadOffset
				: player.IsShooter ? Vector3.UnitX * ShooterOffset : Vector3.UnitY * KeeperOffset);
			return;
		}
		bubble.Active = true;
		Vector3 offset = new(-picture.Rect!.Width / 2, picture.Rect.Height * LoserBubblePosition, 0);
		bubble.Position = picture.Position + offset / Canvas.UnitsPerWorld;
		CoordinateSysExt.ResetZ(bubble);
	}

	/// <param name="offset">The offset of the speech bubble or effect from the player's head, in camera space, in metres</param>
	void PlaceBeside(Node node, Player player, Vector3 offset)
	{
		if (CameraManager.Instance!.CurrentCamera is not { } camera || Canvas.Main is not { } mainCanvas)
			return;
		var headPosition = player.Node.FindChildRecursive("Bip01 Head")?.Position ?? player.Node.Position;
		headPosition.Y = MathF.Max(headPosition.Y, MinBubbleHeight);
		var screenPosition = camera.WorldToScreen(headPosition + Vector3.Transform(offset, camera.Node.Rotation));
		node.Active = screenPosition.Z > MinDistance;
		var margin = Screen.Height * EdgeMargin;
		node.Position = mainCanvas.ScreenToWorld(new(MathF.Max(margin, MathF.Min(screenPosition.X, Screen.Width - margin)),
			MathF.Min(screenPosition.Y, Screen.Height * maxBubbleScreenY)));
		CoordinateSysExt.ResetZ(node);
	}

	public override void OnClose()
	{
		base.OnClose();
		Remove(myEffects);
		Remove(oppEffects);
	}
}
