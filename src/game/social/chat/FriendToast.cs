using Engine;

namespace ZT4.Client;

/// <summary>A friend wants to play. The player sees it and can answer on every page, but not in a match or in the career, nor where the page says so itself.</summary>
public sealed class FriendToast : Component
{
	static FriendToast? Current { get => field.Live(); set; }

	Node panel = null!;

	/// <summary>Somebody calls, or nobody does any more.</summary>
	public static void Follow()
	{
		if (ChatManager.Instance.FriendsWords is not { Length: > 0 } words)
			Current?.Node.Destroy();
		else if ((Current ??= Canvas.Main is { } canvas ? Assets.Spawn("GamePlay/FriendToast", canvas.Node)?.Get<FriendToast>() : null) is { } toast)
			toast.Show(words);
	}

	void Show(string words)
	{
		panel = Node.FindChildRecursive("Panel")!;
		this.SetText("CallerText", ChatRow.Plain(words));
		this.SetButton("JoinButton", null, ChatManager.Instance.JoinFriend);
		this.SetButton("LaterButton", null, ChatManager.Instance.RefuseFriend);
	}

	/// <summary>Whatever opens meanwhile: the friend waits.</summary>
	protected override void OnLateUpdate()
	{
		panel.Active = HasRoom;
		if (panel.Active)
			Node.ToFront();
	}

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
