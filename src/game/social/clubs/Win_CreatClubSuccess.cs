/*
 * Greets the player with texts that depend on the founded flag passed through Open, and shows any
 * bonus coins and the club's emblem.
 */
namespace ZT4.Client;

/// <summary>The window that welcomes a player to the club that they have just joined or founded.</summary>
public sealed class Win_CreatClubSuccess : UIWindowBase
{
	public static void Open(bool founded) => ViewManager.Instance.OpenWindow(WindowID.Win_CreatClubSuccess, [founded]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("GreatButton", null, CloseWindow);
		var founded = paras.Get<bool>(0);
		this.SetText("TitelText", TextManager.Instance[founded ? Texts.ClubFounded : Texts.WelcomeToClub]);
		var coins = DataCenter.Instance.Login.TakeFirstClubCoins();
		this.SetShown("Bonus", coins > 0);
		this.SetText("BonusText", "+" + GetValueHelper.Instance.GetValue(coins));
		// Without club data, the title and bonus set above stay visible, but the emblem and name
		// aren't filled and no ClubJoined event is raised.
		if (DataCenter.Instance.Login.myClubDataMsg?.Club is not { } club)
			return;
		ClubHelper.ShowEmblem(Node, club);
		this.SetText("ClubName", TextManager.Instance.Fill(founded ? Texts.ClubIsFounded : Texts.YouJoinedClub, club.ClubName));
		Events.ClubJoined((int)club.ClubId, club.ClubName, founded);
	}
}
