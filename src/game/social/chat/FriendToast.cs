using Engine;

namespace ZT4.Client;

/// <summary>A friend wants to play. The player sees it and can answer on every page, but not in a match or in the career, nor where the page says so itself.</summary>
public sealed class FriendToast : Component
{
	static FriendToast? Current { get => field.Live(); set; }

	/// <summary>The screen tells of a call.</summary>
	public static bool Stands => Current != null;

	/// <summary>Seconds: for the word that he has gone, and in which a call can be read before.</summary>
	const float Farewell = 3, Read = 2;

	/// <summary>From the canvas's middle: beside the hub's purses, and beside those of other pages, whose titles are longer than a name.</summary>
	const float InHub = -251, OnPages = -35;

	Node panel = null!;
	string caller = "";
	float seen;

	/// <summary>Somebody calls, or nobody does any more.</summary>
	/// <param name="hasGone">the caller himself has had enough of it, or has found somebody else</param>
	public static void Follow(bool hasGone = false)
	{
		if (ChatManager.Instance.FriendsWords is not { Length: > 0 } words)
			Current?.End(hasGone);
		else if ((Current ??= Canvas.Main is { } canvas ? Assets.Spawn("GamePlay/FriendToast", canvas.Node)?.Get<FriendToast>() : null) is { } toast)
			toast.Show(words);
	}

	void Show(string words)
	{
		seen = caller == DataCenter.Instance.AwaitedBy ? seen : 0;
		(panel, caller) = (Node.FindChildRecursive("Panel")!, DataCenter.Instance.AwaitedBy);
		Place();
		this.SetText("CallerText", ChatRow.Plain(words));
		this.SetButton("JoinButton", null, ChatManager.Instance.JoinFriend);
		this.SetButton("LaterButton", null, ChatManager.Instance.RefuseFriend);
	}

	/// <summary>Who was about to answer reads why he no longer can.</summary>
	void End(bool hasGone)
	{
		if (!hasGone || caller.Length == 0 || !panel.Active || seen < Read)
		{
			Node.Destroy();
			return;
		}
		Current = null;
		this.SetText("CallerText", TextManager.Instance.Fill("TXT_Match_Gone", ChatRow.Plain(caller)));
		this.SetShown("JoinButton", false);
		this.SetShown("LaterButton", false);
		Timer.Register(Farewell, Node.Destroy);
	}

	/// <summary>Whatever opens meanwhile: the friend waits.</summary>
	protected override void OnLateUpdate()
	{
		panel.Active = HasRoom;
		seen += panel.Active ? Clock.Delta : 0;
		Place();
		if (panel.Active && Current == this)
			Node.ToFront();
	}

	void Place() => panel.LocalPosition = panel.LocalPosition with { X = ViewManager.Instance.CurrentViewID == ViewID.MainView ? InHub : OnPages };

	static bool HasRoom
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
