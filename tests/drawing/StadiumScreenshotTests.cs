/*
 * Draws staged scenes for a person to look at and checks that the players and the ball can be seen
 * in them. One test shows the same cast in eight stadiums. The other builds the cover image:
 * DrawFlight moves the ball to draw its trails, then the screenshot is taken, checked and
 * converted. AssertVisible does the checking for both by comparing a picture with one that lacks
 * the cast.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace Tests;

/// <summary>
/// Creates screenshots of staged scenes, to be checked by a person. They take a while, so they are only drawn by "./test pictures".
/// </summary>
public sealed class StadiumScreenshotTests
{
	sealed class PictureFact : FactAttribute
	{
		public PictureFact() => Skip = Screenshots.HasWindow ? null : "drawn by ./test pictures";
	}

	static void AssertVisible(Studio studio, Screenshot photo, params Node[] nodes)
	{
		// Uses a player's spine, since the node's own position is not in the middle of the body.
		// The ball has no such bone and uses its own position.
		var positions = Array.ConvertAll(nodes, t => studio.Camera.WorldToScreen((t.FindChildRecursive("Bip01 Spine1") ?? t).Position).AsVector2());
		Array.ForEach(nodes, t => t.Active = false);
		// Has the current window size, because the two pictures are compared pixel by pixel.
		var without = studio.TakeScreenshot("without", Screen.Width, Screen.Height);
		// The file can go at once, because Screenshot has read it in its constructor.
		File.Delete(without.File);
		Array.ForEach(nodes, t => t.Active = true);
		Assert.All(positions, at => Assert.True(photo.Differs(without, at), $"no visible object at {at} in {photo.File}"));
	}

	[PictureFact]
	public void The_players_and_the_ball_are_visible_in_every_stadium()
	{
		using var studio = new Studio();
		Node[] cast =
		[
			Studio.Pose(Studio.Striker(), "st_shoot_inplace2", 0.66f, new(-0.55f, 0, 18.7f)),
			Studio.Pose(Studio.Keeper(), "gk_ready", 0.3f, new(0, 0, 30), new(0, 180, 0)),
			Studio.Ball(new(0, 0.168f, 19)),
		];
		for (var stadium = 1; stadium <= 8; stadium++)
		{
			studio.ShowStadium(stadium);
			// This view from behind the keeper is only saved. The visibility check belongs to the
			// shooter's view below.
			studio.MoveCamera(new(0, 3, 36.2f), new(0, 1, 24), 42);
			studio.TakeScreenshot($"stadium-{stadium}-keeper");
			studio.MoveCamera(new(0.5f, 2.6f, 11.7f), new(0, 1.3f, 30));
			AssertVisible(studio, studio.TakeScreenshot($"stadium-{stadium}-shooter"), cast);
		}
	}

	/// <summary>Creates the cover image of the README.</summary>
	[PictureFact]
	public void The_cover_image_shows_both_players_and_the_ball()
	{
		using var studio = new Studio(isHardware: true);
		studio.ShowStadium(7);
		studio.MoveCamera(new(5.6f, 0.45f, 26.4f), new(-1, 1.8f, 27.6f), 41);
		// Tilts the camera by 3 degrees. This must follow MoveCamera, whose LookAt sets the
		// rotation.
		studio.Camera.Node.LocalRotation *= Rotations.FromEuler(0, 0, -3);
		Vector3 foot = new(1.45f, 0.3f, 25.6f), hands = new(2.75f, 1.66f, 27.15f);
		Node[] cast =
		[
			Studio.Pose(Studio.Striker(), "st_shoot_inplace2", 0.842f, new(1.1f, 0, 25.45f), new(0, 42, 0)),
			Studio.Pose(Studio.Keeper(), "gk_flyup_45_NB", 0.25f, new(1.9f, 0.62f, 28.93f), new(0, 108, 27)),
			Studio.Ball(foot),
		];
		// Must come before the screenshot, because the trails form while the ball moves. The ball
		// ends at the keeper's hands, which is where AssertVisible looks for it.
		DrawFlight(studio, cast[2], foot, hands);

		// Draw the scene at twice the resolution, for smoother edges.
		Screen.RenderScale = 2;
		var photo = studio.TakeScreenshot("box", 1920, 1080);
		AssertVisible(studio, photo, cast);
		// Writes a JPEG copy next to the PNG file, under the same name.
		using var bitmap = SKBitmap.Decode(photo.File);
		using var jpeg = File.Create(Path.ChangeExtension(photo.File, ".jpg"));
		bitmap.Encode(jpeg, SKEncodedImageFormat.Jpeg, 88);
	}

	/// <summary>Moves the ball along a flat arc with a trail of fire.</summary>
	static void DrawFlight(Studio studio, Node ball, Vector3 from, Vector3 to)
	{
		const int Frames = 30;
		// A wide orange trail comes first, then a narrower, brighter one that is added on top as
		// the core. Both outlive the flight of about 0.3 s, so the start of the arc is still there
		// at the end.
		ball.Add(new Trail
		{
			StartWidth = 0.37f, EndWidth = 0.08f, Life = 1.1f, MinSegmentLength = 0.02f,
			StartColour = new(1, 0.62f, 0.1f, 0.95f), EndColour = new(1, 0.2f, 0.05f, 0.15f),
		});
		ball.Add(new Trail
		{
			StartWidth = 0.24f, EndWidth = 0.02f, Life = 1.05f, MinSegmentLength = 0.02f,
			StartColour = new(1, 0.95f, 0.7f), EndColour = new(1, 0.7f, 0.2f, 0.2f), IsAdditive = true,
		});
		// Includes the last index, so that the ball arrives exactly at its target.
		for (var i = 0; i <= Frames; i++)
		{
			var progress = (float)i / Frames;
			// The lift is 0 at both ends and highest halfway, at 0.9 * 0.5 * 0.5 = 0.225.
			ball.Position = Vector3.Lerp(from, to, progress) + Vector3.UnitY * (0.9f * progress * (1 - progress));
			studio.Wait(0.01);
		}
	}
}
