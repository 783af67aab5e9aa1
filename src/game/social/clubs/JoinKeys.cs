using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Joins a club or applies to it: one of three keys, as the club's rule and the player's deeds want it.</summary>
public sealed class JoinKeys : Component
{
	/// <param name="pressed">runs after the request has gone out</param>
	/// <param name="golden">false beside a club whose key is the page's main one</param>
	public void Show(ClubRecord club, Action? pressed = null, bool golden = true)
	{
		var applied = DataCenter.Instance.Login.clubId.Contains(club.ClubId);
		var open = club.JoinSwitch != JoinSwitch.JoinOff && !applied;
		var joins = club.JoinSwitch == JoinSwitch.JoinOn;
		Key("JoinButton", open && joins && golden);
		Key("ApplyButton", open && !(joins && golden));
		Node.Get<Button>("ApplyButton")!.Label!.Value = TextManager.Instance[joins ? Texts.JoinClub : Texts.ApplyToClub];
		Key("AppliedButton", !open);
		Node.Get<Button>("AppliedButton")!.Label!.Value = TextManager.Instance[applied ? Texts.AppliedToClub : Texts.ClubIsClosed];

		void Key(string name, bool shown)
		{
			var key = Node.Get<Button>(name)!;
			key.Node.Active = shown;
			key.SetClick(() =>
			{
				ViewManager.Instance.OpenCircleLoadingWindow();
				DataCenter.Instance.Login.AskToJoin(club);
				pressed?.Invoke();
			});
		}
	}

	/// <summary>Somebody else's joining comes as the same message. A refusal need not name anybody.</summary>
	public static bool IsAnswer(JoinClubMsg message) => message.UserId == 0 || message.UserId == DataCenter.Instance.MyId;

	/// <summary>What every screen with such keys does when the server has answered.</summary>
	public static void HandleAnswer(JoinClubMsg answer)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		// The list below the club's page hears it too.
		if (!answer.Succeeded && !ViewManager.Instance.IsWindowOpen(WindowID.Win_Hint))
			ClubHelper.Hint(Texts.ClubNotJoined);
	}
}
