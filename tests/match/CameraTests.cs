/*
 * Projects both goal posts in a keeper's round at 1024 by 768, restoring the shared screen size
 * before the assertions so that a failure doesn't affect later tests.
 */
using Engine;

namespace Tests;

public class CameraTests
{
	[Fact]
	public void The_keeper_sees_both_posts_in_a_narrow_window()
	{
		using var duel = new Duel();
		duel.Start();
		duel.NextRound(shooting: false);
		Screen.SetSize(1024, 768);
		duel.Frame();
		var posts = (Left: Duel.OnScreen(new(3000, 366, 240)).X, Right: Duel.OnScreen(new(3000, -366, 240)).X);
		Screen.SetSize(1280, 720);
		Assert.InRange(posts.Left, 0, 1024);
		Assert.InRange(posts.Right, 0, 1024);
	}
}
