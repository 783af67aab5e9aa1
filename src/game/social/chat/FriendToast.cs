using Engine;

namespace ZT4.Client;

/// <summary>A friend wants to play. The player sees it and can answer on every page, but not in a match or in the career, nor where the page says so itself.</summary>
public sealed class FriendToast : Component
{
	static FriendToast? Current { get => field.Live(); set; }

	/// <summary>The screen tells of a call.</summary>
	public static bool IsOpen => Current != null;

	/// <summary>Seconds: for the word that he has gone, and in which a call can be read before.</summary>
	const float GoodbyeTime = 3, MinReadTime = 2;

	/// <summary>From the canvas's middle: beside the hub's purses, and beside those of other pages, whose titles are longer than a name.</summary>
	const float HubPosition = -251, PagePosition = -35;

	Node panel = null!;
	string inviter = "";
	float visibleTime;

	/// <summary>Somebody calls, or nobody does any more.</summary>
	/// <param name="inviterLeft">the caller himself has had enough of it, or has found somebody else</param>
	public static void Refresh(bool inviterLeft = false)
	{
		if (ChatManager.Instance.FriendInvitationText is not { Length: > 0 } words)
			Current?.Close(inviterLeft);
		else if ((Current ??= Canvas.Main is { } canvas ? Assets.Spawn("GamePlay/FriendToast", canvas.Node)?.Get<FriendToast>() : null) is { } toast)
			toast.Show(words);
	}

	void Show(string words)
	{
		visibleTime = inviter == DataCenter.Instance.AwaitedBy ? visibleTime : 0;
		(panel, inviter) = (Node.FindChildRecursive("Panel")!, DataCenter.Instance.AwaitedBy);
		Place();
		this.SetText("CallerText", ChatRow.EscapeMarkup(words));
		this.SetButton("JoinButton", null, ChatManager.Instance.JoinFriend);
		this.SetButton("LaterButton", null, ChatManager.Instance.RefuseFriend);
	}

	/// <summary>Who was about to answer reads why he no longer can.</summary>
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

	/// <summary>Whatever opens meanwhile: the friend waits.</summary>
	protected override void OnLateUpdate()
	{
		panel.Active = CanShow;
		visibleTime += panel.Active ? Clock.Delta : 0;
		Place();
		if (panel.Active && Current == this)
			Node.ToFront();
	}

	void Place() => panel.LocalPosition = panel.LocalPosition with { X = ViewManager.Instance.CurrentViewID == ViewID.MainView ? HubPosition : PagePosition };

	static bool CanShow
	{
		get
		{
			var views = ViewManager.Instance;
			return !Game.Instance.IsBeginner && Game.Instance.GameType != GAME_TYPE.GAME_PVE && FightToast.Current == null && BlockWindow.Instacne == null
				&& views.GetTopWindow() is not Win_LoseFriendly { IsWanted: true } && views.CurrentViewID switch
			{
				ViewID.MatchView => Game.Instance.Session.Friend is var awaited && (awaited.Length == 0 || awaited != DataCenter.Instance.AwaitedBy) && views.CurrentVcs.Exists(static vc => vc is VC_Match { Searches: true }),
				// From the last ball on, unless the page says it itself.
				ViewID.ResultView => DataCenter.Instance.AwaitedBy.Length > 0 && !Win_Lose.IsOpponentCalling || views.GetTopWindow() is not (null or Win_Lose),
				ViewID.StadiumsView or ViewID.GameSelectView => true,
				var view => !view.StartsWith("GameCore/", StringComparison.Ordinal) && !view.StartsWith("Load/", StringComparison.Ordinal),
			};
		}
	}
}
