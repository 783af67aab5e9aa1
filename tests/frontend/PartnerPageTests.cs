/*
 * Plays through permissions, guest login, settings, sharing, help, the rating question and a deep
 * link in sandbox mode, then checks what the simulated partner services recorded.
 * ReadPartnerEvents fetches that record as a web page from the test server, so it has to run after
 * the actions whose events are expected. Addresses that the game opens are checked through
 * Device.Shell instead. The signature of a link is tested separately, without starting a game.
 */
using System.Net;
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using ZT4.Client;

namespace Tests;

public class PartnerPageTests
{
	/// <summary>Returns the events that the simulated partner services have received, according to their web page.</summary>
	static string ReadPartnerEvents(GameUnderTest game)
	{
		game.Wait(6);
		using var connection = game.Network.Connect("127.0.0.1", game.Server.ContentPort);
		connection.Write("GET /sandbox/ HTTP/1.0\r\n\r\n"u8);
		game.Frame();
		var response = new byte[1 << 18];
		var length = 0;
		// Running a frame between reads lets the simulation go on producing the response; the loop
		// ends when a read returns no bytes.
		for (int bytesRead; (bytesRead = connection.Read(response.AsSpan(length))) > 0; game.Frame())
			length += bytesRead;
		return WebUtility.HtmlDecode(Encoding.UTF8.GetString(response, 0, length));
	}

	/// <summary>
	/// Both requests have an AcceptButton, so waiting for RistrictedUserButton keeps the second tap
	/// from landing on the first request.
	/// </summary>
	static void AcceptPermissions(GameUnderTest game)
	{
		game.Tap("AcceptButton");
		game.Until(() => game.Shows("RistrictedUserButton"), "the second request for permission");
		game.Tap("AcceptButton");
	}

	[Fact]
	public void Advertising_partners_receive_analytics_events()
	{
		using var game = new GameUnderTest("partner-pages", sandbox: true);
		AcceptPermissions(game);
		game.Tap("GuestLoginButton");
		game.Register("Ana");
		Assert.NotEmpty(DataCenter.Instance.ADID);
		Assert.Equal("guangdong", DataCenter.Instance.MyPlayerMsg!.BasicData.Province);

		game.Tap("SettingsButton");
		game.SaveScreenshot("settings");
		game.Tap("ShareButton");
		game.Until(() => game.Find("Code")?.Get<Image>()?.Sprite != null, "the QR code");
		game.SaveScreenshot("share");
		ViewManager.Instance.CloseWindow(WindowID.Win_Sharing);
		game.Tap("HelpButton");
		game.SaveScreenshot("help");
		game.Tap("FAQ");
		Assert.Equal("/sandbox/help", Device.Shell.Opened?.AbsolutePath);
		game.Tap("backBtn");
		game.Tap("CloseButton");

		GradingSystemManager.Instance.AllowRequest();
		ViewManager.Instance.SwitchView(ViewID.MainView);
		game.Until(() => game.CanTap("GoodButton"), "the question");
		game.SaveScreenshot("rating");
		game.Tap("GoodButton");
		Assert.Equal("/sandbox/rating", Device.Shell.Opened?.AbsolutePath);
		Assert.True(GradingSystemManager.Instance.IsOpened);

		// Entries are separated by semicolons, and a comma separates key and value. "junk" has no
		// value and source occurs twice; the event checked below has source=a, the first one.
		DataCenter.Instance.HandleDeepLink("junk;source,a;source,b;campaign,summer&sale;adsset,set 1;adsid,ad7");
		foreach (var scene in new[] { GameSceneManager.SceneName.Art05, GameSceneManager.SceneName.Pve })
		{
			GameSceneManager.Instance.SwitchArtSceneImmediate(scene);
			game.Wait(1);
		}
		var events = ReadPartnerEvents(game);
		// Sorting makes the order on the page irrelevant, but a missing, repeated or additional
		// stadium number still fails.
		Assert.Equal(["1", "5"], Regex.Matches(events, @"enter +stadium: (\d+)").Select(static m => m.Groups[1].Value).Order());
		Assert.Contains("link, signature right", events);
		Assert.Contains("deepLink source=a campaign=summer&sale", events);
		Assert.Contains("records: LoginEvent lev=1", events);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_signature_of_a_partner_link_covers_the_advertising_ID_and_the_campaign() =>
		Assert.Equal("fa9b2c47905c84204860dbf099c20c72",
			DataCenter.SignLink("0f1e-adid", DataCenter.ParseLink("source,x;campaign,summer&sale;adsset,set 1;adsid,ad7"), "Test-Salt!!13"));
}
