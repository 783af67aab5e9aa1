using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The buttons for joining a club or applying for membership.</summary>
public sealed class JoinClubButtons : Component
{
	/// <summary>
	/// Shows a button for joining the club or for applying to join, depending on the club's rules. If the player can do neither, the button
	/// says why.
	/// </summary>
	/// <param name="highlighted">Whether to highlight the button for joining. Each page should have only one highlighted button</param>
	public void Show(ClubRecord club, Action? onClick = null, bool highlighted = true)
	{
		var hasApplied = DataCenter.Instance.Login.clubId.Contains(club.ClubId);
		var canRequest = club.JoinSwitch != JoinSwitch.JoinOff && !hasApplied;
		var joinsImmediately = club.JoinSwitch == JoinSwitch.JoinOn;
		BindButton("JoinButton", canRequest && joinsImmediately && highlighted);
		BindButton("ApplyButton", canRequest && !(joinsImmediately && highlighted));
		Node.Get<Button>("ApplyButton")!.Label!.Value = TextManager.Instance[joinsImmediately ? Texts.JoinClub : Texts.ApplyToClub];
		BindButton("AppliedButton", !canRequest);
		Node.Get<Button>("AppliedButton")!.Label!.Value = TextManager.Instance[hasApplied ? Texts.AppliedToClub : Texts.ClubIsClosed];

		void BindButton(string name, bool shown)
		{
			var button = Node.Get<Button>(name)!;
			button.Node.Active = shown;
			button.SetClick(() =>
			{
				ViewManager.Instance.OpenCircleLoadingWindow();
				DataCenter.Instance.Login.RequestToJoin(club);
				onClick?.Invoke();
			});
		}
	}

	/// <summary>Returns whether the server's response is about the local player's request to join a club, not another player's.</summary>
	public static bool IsOwnResponse(JoinClubMsg message) => message.UserId == 0 || message.UserId == DataCenter.Instance.MyId;

	/// <summary>Handles the response to the player's request to join a club.</summary>
	public static void HandleAnswer(JoinClubMsg answer)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		// Show the error message only once, because several screens handle the server's response.
		if (!answer.Succeeded && !ViewManager.Instance.IsWindowOpen(WindowID.Win_Hint))
			ClubHelper.Hint(Texts.ClubNotJoined);
	}
}
