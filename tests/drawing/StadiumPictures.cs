/*
 * Stages players and a ball in the stadiums and saves pictures of them. The tests run only where a
 * window is available. The first places one cast, shows it in each stadium from two sides and
 * checks the second view with AssertSeen. The other reads its scenes from a text file, one per
 * line, and draws each without a check.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Staged moments for people to look at. They take their time, so only "./test pictures" draws them.</summary>
public sealed class StadiumPictures
{
	sealed class PictureFact : FactAttribute
	{
		/// <summary>
		/// A test with a null Skip runs, and any other text is reported as the reason for skipping
		/// it.
		/// </summary>
		public PictureFact() => Skip = Easel.HasWindow ? null : "drawn by ./test pictures";
	}

	static void AssertSeen(Studio studio, Photo photo, params Node[] things)
	{
		// Aims at a player's spine, because the node itself is not in the middle of the body.
		// Things without that bone, such as the ball, use their own position.
		var middles = Array.ConvertAll(things, t => studio.Camera.WorldToScreen((t.Find("Bip01 Spine1") ?? t).Position).AsVector2());
		Array.ForEach(things, t => t.Active = false);
		var without = studio.Take("without", Screen.Width, Screen.Height);
		File.Delete(without.File);
		Array.ForEach(things, t => t.Active = true);
		Assert.All(middles, at => Assert.True(photo.Differs(without, at), $"nothing at {at} of {photo.File}"));
	}

	[PictureFact]
	public void A_kick_in_every_stadium()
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
			studio.Enter(stadium);
			studio.Look(new(0, 3, 36.2f), new(0, 1, 24), 42);
			studio.Take($"stadium-{stadium}-keeper");
			studio.Look(new(0.5f, 2.6f, 11.7f), new(0, 1.3f, 30));
			AssertSeen(studio, studio.Take($"stadium-{stadium}-shooter"), cast);
		}
	}

	[PictureFact]
	public void The_picture_for_the_box()
	{
		using var studio = new Studio(strong: true);
		foreach (var line in File.ReadAllLines("/tmp/drawing-box.txt").Where(l => l.Length > 0))
		{
			var w = line.Split(' ');
			// Reads field i as three numbers separated by commas. The third must be present even
			// where it is not used, as in field 4.
			Vector3 V(int i) => w[i].Split(',').Select(float.Parse).ToArray() is var n ? new(n[0], n[1], n[2]) : default;
			studio.Enter(int.Parse(w[1]));
			studio.Look(V(2), V(3), V(4).X);
			studio.Camera.Node.LocalRotation *= Turn.FromEuler(0, 0, V(4).Y);
			Screen.Sharpness = 1;
			Node[] cast = [Studio.Pose(Studio.Striker(), w[5], float.Parse(w[6]), V(7), V(8)), Studio.Pose(Studio.Keeper(), w[9], float.Parse(w[10]), V(11), V(12)), Studio.Ball(V(14))];
			var trail = cast[2].Add<Trail>();
			(trail.StartWidth, trail.EndWidth, trail.Life, trail.Add, trail.StartColour, trail.EndColour) = (0.42f, 0.1f, 0.75f, true, new(1, 0.85f, 0.45f, 0.9f), new(1, 0.4f, 0.1f, 0));
			Crowd.Standing = 0.9f;
			for (var i = 0; i <= 20; i++)
			{
				var t = i / 20f;
				// Flies from field 14 to field 13. The factor 4 * t * (1 - t) is 0 at both ends
				// and 1 at t = 0.5, so field 15 is the full offset halfway.
				cast[2].Position = Vector3.Lerp(V(14), V(13), t) + V(15) * (4 * t * (1 - t));
				studio.Wait(0.01);
			}
			studio.Take("box-" + w[0], 960, 540);
			// Removes the cast, so that it does not appear in the scene of the next line.
			Array.ForEach(cast, c => c.Destroy());
		}
	}
}
