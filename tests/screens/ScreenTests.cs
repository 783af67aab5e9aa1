/*
 * Drives the game through its screens and checks the problems collected on the way. Every test
 * makes its own Tour, uses the game through it and reads tour.Problems at the end. One test
 * expects none, while the other two cause errors deliberately and expect them to be reported.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class ScreenTests
{
	/// <summary>
	/// New screens are tested automatically. If a screen needs sample data, add it to one of the <see cref="TourSteps"/>.
	/// </summary>
	[Fact]
	public void Every_screen_opens_without_missing_nodes_texts_or_images()
	{
		using Tour tour = new("screens");
		TourSteps.RegisterPlayer(tour);
		foreach (var step in TourSteps.All)
			tour.Run(step);
		foreach (var template in tour.UnseenTemplates().Where(Tour.IsScreen))
			tour.Run(t => t.Visit(template));

		// Asks for unseen templates again, this time without the IsScreen filter. A template that
		// isn't a screen must therefore have been shown by some step or visit.
		var faults = tour.Problems.Concat(tour.UnseenTemplates().Select(static t => $"{t} is never shown")).ToList();
		Assert.True(faults.Count == 0, string.Join('\n', faults));
	}

	[Theory]
	[InlineData("name=\"NotificationButton\"", "name=\"RemindersButton\"", "Win_Settings(Clone) has no \"NotificationButton\"")]
	[InlineData("id=\"TXT_", "id=\"TXT_No", "No text \"TXT_No")]
	[InlineData("sprite=\"UI/", "sprite=\"UI/no", "No Sprite \"UI/no")]
	public void An_error_in_a_screen_template_is_reported(string original, string replacement, string problem)
	{
		const string File = "UIPrefab/Window/Settings/Win_Settings.xml";
		using Tour tour = new("screens-slip");
		tour.Game.Register("Ana");
		using ContentCopy content = new(File);
		content.Change(File, original, replacement);
		Assets.AddDownloaded(content.Folder);

		tour.VisitWindow(WindowID.Win_Settings);

		Assert.Contains(tour.Problems, c => c.Contains(problem));
	}

	[Fact]
	public void Opening_a_screen_without_a_template_only_logs_an_error()
	{
		using Tour tour = new("screens-unknown");
		tour.Game.Register("Ana");
		var views = ViewManager.Instance;

		views.SwitchView("No/View");
		views.OpenView("No/OtherView");
		views.OpenWindow("No/Window");
		views.ShowWidget("NoWidget");

		// The count is exact, so a problem during registration would fail this test too.
		Assert.Equal(4, tour.Problems.Count());
		// The failed switch must leave the hub current and usable.
		Assert.Equal(ViewID.MainView, views.CurrentViewID);
		Assert.True(tour.Game.CanTap("MatchButton"));
	}
}
