using Engine;

namespace ZT4.Client;

/// <summary>A notification that a friend invites the player to a match.</summary>
public sealed class FriendToast : Component
{
	static FriendToast? Current { get => field.Live(); set; }

	/// <summary>Whether there is a notification about a friend's invitation.</summary>
	public static bool IsOpen => Current != null;

	/// <summary>How long the player sees the message that a friend is no longer waiting for them, in seconds.</summary>
	const float GoodbyeTime = 3;

	/// <summary>
	/// If a friend cancels an invitation, the player is only notified if they have seen the invitation for at least this time, in seconds.
	/// </summary>
	const float MinReadTime = 2;

	/// <summary>The horizontal position of a friend's invitation in the hub, in canvas units from the screen's centre.</summary>
	const float HubPosition = -251;

	/// <summary>
	/// The horizontal position of a friend's invitation on all screens except the hub, in canvas units from the screen's centre.
	/// </summary>
	const float PagePosition = -35;

	Node panel = null!;
	string inviter = "";
	float visibleTime;

	/// <summary>Shows, updates or removes the notification about a friend's invitation to a match.</summary>
	/// <param name="inviterLeft">Whether the friend has cancelled the invitation or found another opponent</param>
	public static void Refresh(bool inviterLeft = false)
	{
		if (ChatManager.Instance.FriendInvitationText is not { Length: > 0 } text)
			Current?.Close(inviterLeft);
		else if ((Current ??= Canvas.Main is { } canvas ? Assets.Spawn("GamePlay/FriendToast", canvas.Node)?.Get<FriendToast>() : null) is { } toast)
			toast.Show(text);
	}

	void Show(string text)
	{
		visibleTime = inviter == DataCenter.Instance.InviterName ? visibleTime : 0;
		(panel, inviter) = (Node.FindChildRecursive("Panel")!, DataCenter.Instance.InviterName);
		UpdatePosition();
		this.SetText("CallerText", ChatRow.EscapeMarkup(text));
		this.SetButton("JoinButton", null, ChatManager.Instance.JoinFriend);
		this.SetButton("LaterButton", null, ChatManager.Instance.RefuseFriend);
	}

	/// <summary>
	/// Removes the notification about a friend's invitation. If the friend is no longer waiting, shows a short message first.
	/// </summary>
	void Close(bool inviterLeft)
	{
		if (!inviterLeft || inviter.Length == 0 || !panel.Active || visibleTime < MinReadTime)
		{
			Node.Destroy();
			return;
		}
		Current = null;
		this.SetText("CallerText", TextManager.Instance.Fill("TXT_Match_Gone", ChatRow.EscapeMarkup(inviter)));
		this.SetShown("JoinButton", false);
		this.SetShown("LaterButton", false);
		Timer.Register(GoodbyeTime, Node.Destroy);
	}

	/// <summary>
	/// Hides the notification about a friend's invitation while the player is busy. Otherwise, draws it in front of all views and windows.
	/// </summary>
	protected override void OnLateUpdate()
	{
		panel.Active = CanShow;
		visibleTime += panel.Active ? Clock.Delta : 0;
		UpdatePosition();
		if (panel.Active && Current == this)
			Node.ToFront();
	}

	void UpdatePosition() =>
		panel.LocalPosition = panel.LocalPosition with { X = ViewManager.Instance.CurrentViewID == ViewID.MainView ? HubPosition : PagePosition };

	/// <summary>
	/// Whether a friend is inviting the player to a match between two career levels, and the player hasn't accepted the invitation yet.
	/// </summary>
	static bool IsBetweenLevels => DataCenter.Instance.InviterName.Length > 0
		&& !ViewManager.Instance.IsWindowOpen(WindowID.Win_PromptTipBox)
		&& ViewManager.Instance.CurrentVcs.Exists(static view => view is VC_PveLevelResult { IsBetweenLevels: true });

	static bool CanShow
	{
		get
		{
			var views = ViewManager.Instance;
			if (Game.Instance.IsBeginner && !Tutorial.IsPracticeMatch || Game.Instance.GameType == GAME_TYPE.GAME_PVE && !IsBetweenLevels
				|| FightToast.Current != null || BlockWindow.Instacne != null || views.GetTopWindow() is Win_LoseFriendly { HasRematchRequest: true })
				return false;
			return Tutorial.IsPracticeMatch || views.CurrentViewID switch
			{
				ViewID.MatchView => Game.Instance.Session.AwaitedOpponent is var expectedFriend
					&& (expectedFriend.Length == 0 || expectedFriend != DataCenter.Instance.InviterName)
					&& views.CurrentVcs.Exists(static vc => vc is VC_Match { IsSearching: true }),
				// Hide the notification if the result window already contains the friend's invitation.
				ViewID.ResultView => DataCenter.Instance.InviterName.Length > 0 && !Win_Lose.HasRematchInvitation
					|| views.GetTopWindow() is not (null or Win_Lose),
				ViewID.StadiumsView or ViewID.GameSelectView => true,
				var view => !view.StartsWith("GameCore/", StringComparison.Ordinal) && !view.StartsWith("Load/", StringComparison.Ordinal),
			};
		}
	}
}
