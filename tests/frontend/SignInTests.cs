/*
 * Tests login with the simulated login services, in sandbox mode: returning to an account, linking
 * one to a guest, moving by code, switching players and rejecting a forged token. Each test waits
 * for the login methods, taps a service and lets LogInAs choose one of its accounts.
 * SavedSettings.Clear followed by a restart stands for another computer, because the client
 * forgets its login while the simulated server keeps the players. Ids are therefore noted before
 * clearing and compared after the next login.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class SignInTests
{
	/// <summary>Selects an account of the simulated login service.</summary>
	static void LogInAs(GameUnderTest game, string account)
	{
		// A local function rather than a variable, so each call searches the visible buttons again
		// and the touch after the wait uses the button's current position.
		Node? AccountButton() => ClickTargets.Visible().FirstOrDefault(n => n.Get<Button>()?.Label?.DisplayedText == account);
		game.Until(() => AccountButton() != null, "the login service's accounts");
		game.Wait(1);
		game.Touch(GameUnderTest.CenterOf(AccountButton()!));
	}

	[Fact]
	public void A_player_can_log_in_on_another_computer_with_a_linked_account()
	{
		using var game = new GameUnderTest("sign-in", sandbox: true);
		game.ContinueUntil(() => game.CanTap("GuestLoginButton"), "the login methods");
		game.SaveScreenshot("choice");
		game.Tap("GoogleLoginButton");
		LogInAs(game, "Ben");
		game.Register("Ana");
		var anaId = DataCenter.Instance.MyId;
		Assert.True(DataCenter.Instance.Login.IsBind(AccontType.Google));

		// On the same computer, the player is logged in automatically. On another computer, they need the login service again.
		game.Restart();
		game.ToHub();
		Assert.Equal(anaId, DataCenter.Instance.MyId);
		SavedSettings.Clear();
		game.Restart();
		game.ContinueUntil(() => game.CanTap("GuestLoginButton"), "the login methods");
		game.Tap("GoogleLoginButton");
		LogInAs(game, "Ben");
		game.ToHub();
		Assert.Equal(anaId, DataCenter.Instance.MyId);

		// A guest can't link an account that belongs to another player, but they can link a different one.
		SavedSettings.Clear();
		game.Restart();
		game.ContinueUntil(() => game.CanTap("GuestLoginButton"), "the login methods");
		game.Tap("GuestLoginButton");
		game.Register("Bea");
		// Noted before linking, to measure the reward of 10 diamonds at the end.
		var diamonds = DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond;
		game.Tap("HeadImage");
		game.SaveScreenshot("card");
		game.Tap("LinkButton");
		game.Tap("alertBtn");
		game.Tap("GoogleBtn");
		// Ben already belongs to Ana's player, so the Google link must not be made.
		LogInAs(game, "Ben");
		game.Wait(1);
		Assert.False(DataCenter.Instance.Login.IsBind(AccontType.Google));
		game.SaveScreenshot("not-mine");
		game.Tap("OKButton");
		game.Tap("LinkButton");
		game.Tap("alertBtn");
		game.SaveScreenshot("services");
		// Gives Ana's player a Facebook binding with the same external ID as her first binding,
		// the Google one. Choosing Ben through Facebook then also meets an account that is taken.
		game.OnServer((world, _) =>
			world.Bindings.Bind(world.Players[anaId], AccontType.FaceBook, world.Players[anaId].Bindings[0].ThirdId));
		game.Tap("FacebookBtn");
		LogInAs(game, "Ben");
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_ChangeHint), "the refusal");
		game.SaveScreenshot("refused");
		Assert.Contains(World.All<Text>(),
			static t => t.Node.ActiveInTree && t.DisplayedText.StartsWith("Social network: this account couldn't be linked."));
		game.Tap("OKButton");
		game.Tap("FacebookBtn");
		// The login service's account "Ana" isn't linked to a player yet, unlike Ben, although the
		// player called Ana exists. This attempt therefore succeeds.
		LogInAs(game, "Ana");
		game.SaveScreenshot("thanks");
		game.Until(() => DataCenter.Instance.Login.IsBind(AccontType.FaceBook), "the linked account");
		Assert.Equal(diamonds + 10, DataCenter.Instance.MyPlayerMsg!.BasicData.Diamond);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Players_who_use_a_login_service_can_also_transfer_their_account_with_a_code()
	{
		using var game = new GameUnderTest("sign-in-code", sandbox: true);
		game.ContinueUntil(() => game.CanTap("GuestLoginButton"), "the login methods");
		game.Tap("GoogleLoginButton");
		LogInAs(game, "Ben");
		game.Register("Ana");
		// The code has to be copied while Ana's player is still logged in; after the settings are
		// cleared, this client can't reach her account without it.
		var (anaId, code) = (DataCenter.Instance.MyId, AccountTests.CopyCode(game));

		SavedSettings.Clear();
		game.Restart();
		game.ContinueUntil(() => game.CanTap("GuestLoginButton"), "the login methods");
		game.Tap("GuestLoginButton");
		game.Register("Bea");
		game.Tap("SettingsButton");
		game.Tap("AccountManagerButton");
		game.Tap("EnterCodeButton");
		game.Tap("cancelButton");
		AccountTests.EnterCode(game, code);
		game.Restart();
		game.ToHub();
		Assert.Equal(anaId, DataCenter.Instance.MyId);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Logging_in_with_another_account_removes_the_previous_players_badges_for_new_items()
	{
		const uint SpecialNumber = 65502;
		using var game = new GameUnderTest("sign-in-marks", sandbox: true);
		game.ContinueUntil(() => game.CanTap("GuestLoginButton"), "the login methods");
		game.Tap("GoogleLoginButton");
		LogInAs(game, "Ben");
		game.Register("Ana");
		LogOut();
		game.Tap("GuestLoginButton");
		game.Register("Bea");
		Tips.Instance.AddNewNumber(SpecialNumber);
		SavedSettings.Set("install_date", 20250101);
		SavedSettings.Set("rv_count_2", 1);
		// Restarting as the same player shows that the badge is saved, so its absence later is due
		// to the change of account and not to the restart.
		game.Restart();
		game.ToHub();
		Assert.True(Tips.Instance.NumberHasNew(SpecialNumber));

		LogOut();
		game.Tap("GoogleLoginButton");
		LogInAs(game, "Ben");
		game.ToHub();
		// The name confirms that the account really changed before the badges are checked.
		Assert.Equal("Ana", DataCenter.Instance.MyPlayerMsg!.BasicData.Nickname);
		Assert.False(Tips.Instance.NumberHasNew());
		// After a change of account, analytics must still count this as the same installation of the game.
		Assert.Equal((20250101, 1), (SavedSettings.GetInt("install_date"), SavedSettings.GetInt("rv_count_2")));
		Nothing.In(game.Errors);

		// Sets the logout flag and restarts to reach the login methods. Unlike the other tests, it
		// leaves the saved settings in place, because the test checks which of them survive.
		void LogOut()
		{
			Archive.SetIsLogout(true);
			game.Restart();
			game.ContinueUntil(() => game.CanTap("GoogleLoginButton"), "the login methods");
		}
	}

	[Fact]
	public void After_a_forged_login_token_is_rejected_the_player_can_choose_a_login_method()
	{
		using var game = new GameUnderTest("sign-in-forged", sandbox: true);
		game.ContinueUntil(() => game.CanTap("GuestLoginButton"), "the login methods");
		DataCenter.Instance.SetLoginType(LoginType.Google, "ben|9999999999.c2lnbmVk");
		VC_Login.Retry();
		// With the selection window closed, the guest button tapped next has to come from a window
		// shown afterwards.
		ViewManager.Instance.CloseWindow(WindowID.win_loginSelect);
		game.Wait(1);
		game.Tap("GuestLoginButton");
		game.Register("Ana");
		// Missing and empty binding lists both pass: the rejected token must not leave a linked
		// account behind.
		Assert.Empty(DataCenter.Instance.Login.getAccountBindingMsg?.Infos ?? []);
	}
}
