/*
 * Checks the renderer by drawing staged scenes and looking at the resulting pixels. Most tests
 * follow one pattern: Studio sets up the camera, a first screenshot records the scene without the
 * object or effect, a second one shows it, and the differing pixels are compared with positions
 * from Camera.WorldToScreen. Screenshots that are compared need the same size, because they are
 * matched pixel by pixel. The last two tests look at the graphics resources and the allocated
 * memory instead of the picture.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Compares positions calculated by the engine with the pixels that the game draws.</summary>
public sealed class PixelTests
{
	/// <summary>
	/// Moves a whole subtree to one layer and returns its root. A camera limited to that layer then
	/// draws the object without the stadium around it.
	/// </summary>
	static Node OnModelLayer(Node root, string layer = Layers.Model)
	{
		foreach (var node in root.Tree())
			node.Layer = layer;
		return root;
	}

	static Vector2 Pixel(Camera camera, Vector3 at) => camera.WorldToScreen(at).AsVector2();

	/// <summary>
	/// Poses the visible skinned meshes on the CPU, from the same bones and mesh parts that the
	/// renderers hold. The sequence is lazy, so each pass over it poses the figure again.
	/// </summary>
	static IEnumerable<Vector3> Vertices(Node figure) =>
		figure.AllBelow<SkinnedRenderer>().Where(r => r is { Active: true, Visible: true }).SelectMany(renderer =>
		{
			var bones = new Matrix4x4[renderer.Bones.Length];
			renderer.CalculateBoneMatrices(bones);
			return renderer.Mesh!.Parts.SelectMany(part =>
			{
				var positions = new Vector3[part.Positions.Length];
				SkinnedRenderer.Pose(part, bones, positions, []);
				return positions;
			});
		});

	/// <summary>
	/// Goes through the points twice, so callers pass lists. Aggregate throws on an empty list, so
	/// a test also fails here if nothing was drawn.
	/// </summary>
	static (Vector2 Low, Vector2 High) Box(IEnumerable<Vector2> points) => (points.Aggregate(Vector2.Min), points.Aggregate(Vector2.Max));

	[Theory]
	[InlineData(1280, 720, false, 1, 0)]
	[InlineData(960, 900, true, 1, 0)]
	[InlineData(1100, 560, false, 0.75f, 0)]
	[InlineData(960, 540, false, 1, 2.5f)]
	public void A_player_model_is_drawn_at_its_calculated_screen_position(int width, int height, bool isHardware, float renderScale,
		float orthographicSize)
	{
		using var studio = new Studio(isHardware);
		var camera = studio.Camera;
		(camera.Layers, camera.OrthographicSize, Screen.RenderScale) = ([Layers.Model], orthographicSize, renderScale);
		studio.MoveCamera(new(-1, 2, 13), new(1.2f, 1, 20));
		// Taken before the figure exists, so that each later change in the picture belongs to the
		// figure.
		var empty = studio.TakeScreenshot("nobody", width, height);
		var figure = OnModelLayer(Studio.Pose(Studio.Striker(), "run", 0.2f, new(2, 0, 20), new(0, 70, 10)));
		figure.Get<Animator>()!.CrossFade("st_shoot_inplace2", 0.2f, 0.3f);
		figure.Get<Animator>()!.Update(0.2f);
		var photo = studio.TakeScreenshot($"kick-{width}x{height}", width, height);

		var drawnBox = Box(photo.FindChanges(empty));
		// Calculated after the screenshot, because TakeScreenshot sets the window size on which
		// screen positions depend.
		var expectedBox = Box(Vertices(figure).Select(c => Pixel(camera, c)).ToList());
		Assert.InRange(Vector2.Distance(expectedBox.Low, drawnBox.Low), 0, 3);
		Assert.InRange(Vector2.Distance(expectedBox.High, drawnBox.High), 0, 3);
		Assert.All(["Bip01 Head", "Bip01 L Hand", "Bip01 R Hand", "Bip01 L Calf", "Bip01 R Foot"],
			bone => Assert.True(photo.Differs(empty, Pixel(camera, figure.FindChildRecursive(bone)!.Position)), bone));
		var bounds = figure.GetBelow<SkinnedRenderer>()!.WorldBounds;
		var boundsBox = Box([.. Enumerable.Range(0, 8).Select(i => Pixel(camera, bounds.Corner(i)))]);
		// Extending the box of the bounds by the drawn box leaves it unchanged only if the figure
		// lies completely inside its bounds, which must hold in each window size and projection.
		Assert.Equal(boundsBox, (Vector2.Min(boundsBox.Low, drawnBox.Low), Vector2.Max(boundsBox.High, drawnBox.High)));
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void High_graphics_quality_smooths_edges(bool isHardware)
	{
		using var studio = new Studio(isHardware);
		studio.Camera.Layers = [Layers.Model];
		Vector3 at = new(0, 0, 2);
		var radius = OnModelLayer(Studio.Ball(at)).GetBelow<MeshRenderer>()!.WorldBounds.Size.X / 2;
		var fine = studio.TakeScreenshot("edges-fine", 960, 540);
		// Studio switches high quality on, so the first picture is the smooth one.
		Screen.HighQuality = false;
		var rough = studio.TakeScreenshot("edges-rough", 960, 540);

		var (middle, edge) = (Pixel(studio.Camera, at), Pixel(studio.Camera, at with { X = radius }));
		// Counts the changed pixels in a ring that reaches 2 pixels to either side of the ball's
		// outline. The ball is centred in the view, so the distance from its middle to its edge is
		// the radius of that ring. The lower limit proves that edges are smoothed at all.
		Assert.InRange(fine.FindChanges(rough).Count(p => MathF.Abs(Vector2.Distance(p, middle) - (edge.X - middle.X)) < 2), 150, 1000);
	}

	[Fact]
	public void Cameras_respect_their_clipping_planes_and_drawing_order()
	{
		using var studio = new Studio();
		(studio.Camera.Layers, studio.Camera.Near, studio.Camera.Far) = ([Layers.Model], 2, 6);
		var empty = studio.TakeScreenshot("cameras-empty");
		// The camera stands at the origin, so Z is the distance: 1.5 is before the near plane at
		// 2, 4 is between the planes, and 7 is beyond the far plane at 6.
		Vector3 tooNear = new(-0.6f, 0, 1.5f), visiblePoint = new(0, 0, 4), tooFar = new(2, 0, 7);
		foreach (var at in new[] { tooNear, visiblePoint, tooFar })
			OnModelLayer(Studio.Ball(at));
		var photo = studio.TakeScreenshot("cameras-first");
		Assert.Equal([false, true, false],
			new[] { tooNear, visiblePoint, tooFar }.Select(at => photo.Differs(empty, Pixel(studio.Camera, at))));

		var second = Node.Create("Second").Add<Camera>();
		(second.Layers, second.Depth) = ([Layers.Wind], 1);
		// This ball is at distance 8, behind the first one at 4. It can only appear in front
		// because the camera with the higher depth draws later, over the finished picture.
		OnModelLayer(Studio.Ball(visiblePoint * 2), Layers.Wind).GetBelow<MeshRenderer>()!.Colour = new(1, 0, 0);
		var bothCameras = studio.TakeScreenshot("cameras-both");
		Assert.True(bothCameras[Pixel(second, visiblePoint)] is var middle && middle.X > 2 * middle.Y,
			"the ball of the second camera is in front");
		// The upper limit ensures that the second camera keeps the first one's picture around its
		// ball.
		Assert.InRange(bothCameras.FindChanges(photo).Count, 1000, 1800);
	}

	[Fact]
	public void A_render_texture_is_upright_and_has_a_transparent_background()
	{
		using var studio = new Studio();
		var camera = studio.Camera;
		(camera.Layers, camera.Target) = ([Layers.Model], new(320, 180));
		var canvas = Canvas.Main!.Node;
		// Studio has hidden the canvas. It is needed here, but without the game's own controls,
		// which would cover the picture.
		foreach (var child in canvas.Children)
			child.Active = false;
		canvas.Active = true;
		// A blue image lies below the camera's picture. Blue remains visible around the ball only
		// if the background of the render texture is transparent.
		Graphic[] layers = [new RawImage { Texture = new(1, 1, [0, 0, 255, 255]) }, new RawImage { Texture = camera.Target }];
		foreach (var layer in layers)
			Node.Create("Layer", canvas).Add(layer).Node.Rect!.Size = Canvas.Reference;
		Vector3 at = new(1, 0.6f, 3);
		OnModelLayer(Studio.Ball(at));
		var photo = studio.TakeScreenshot("render-texture");

		var ball = Box([.. photo.Pixels.Where(p => Vector3.Distance(photo[p], new(0, 0, 255)) > 40)]);
		// The texture is 320 by 180 and fills a window of 1280 by 720, hence the factor 4. The
		// ball is above the middle, so an upside-down texture would put it too low.
		Assert.InRange(Vector2.Distance((ball.Low + ball.High) / 2, Pixel(camera, at) * 4), 0, 5);
	}

	[Fact]
	public void A_high_sun_casts_no_grey_shadow_on_the_lower_half_of_a_players_face()
	{
		using var studio = new Studio();
		studio.ShowStadium(1);
		studio.MoveCamera(new(0, 1.6f, 14.8f), new(0, 1.58f, 19), 8);
		Studio.Pose(Studio.Striker(), "idlemale_2", 0.2f, new(0, 0, 19), new(0, 180, 0));
		var photo = studio.TakeScreenshot("face-by-day");

		// Both points lie on the side of the head that faces the camera, one above the other.
		Vector3 forehead = photo[Pixel(studio.Camera, new(0, 1.67f, 18.9f))], chin = photo[Pixel(studio.Camera, new(0, 1.455f, 18.9f))];
		// Compares the green values: a shadow over the lower half would push the ratio below 0.75.
		Assert.InRange(chin.Y / forehead.Y, 0.75f, 1);
	}

	[Fact]
	public void Inner_parts_do_not_show_through_a_half_transparent_player_model()
	{
		using var studio = new Studio();
		studio.MoveCamera(new(0, 1.4f, 17), new(0, 1, 20));
		studio.Camera.Layers = [Layers.Model];
		var empty = studio.TakeScreenshot("see-through-0");
		var figure = OnModelLayer(Studio.Pose(Studio.Keeper(), "gk_ready", 0, new(0, 0, 20), new(0, 120, 0)));
		var solid = studio.TakeScreenshot("see-through-100");
		foreach (var renderer in figure.AllBelow<MeshRenderer>())
			renderer.Colour = renderer.Colour.WithAlpha(0.5f);
		var half = studio.TakeScreenshot("see-through-50");

		var body = solid.FindChanges(empty);
		// At half opacity each pixel must be the average of the figure and the background: 200
		// over 100 gives 150. Inner parts that show through would shift that value. One percent of
		// the body's pixels may deviate.
		Assert.InRange(body.Count(at => Vector3.Distance(half[at], (solid[at] + empty[at]) / 2) > 12), 0, body.Count / 100);
	}

	[Fact]
	public void A_ball_behind_the_advertising_boards_is_hidden_even_if_the_stadium_is_drawn_from_a_cached_image()
	{
		using var studio = new Studio();
		studio.MoveCamera(new(0, 2.6f, 11.7f), new(0, 1.3f, 30));
		var plain = studio.TakeScreenshot("kept");
		var boards = World.Find("boards_goal")!.Get<MeshRenderer>()!;
		// The camera looks towards larger Z, so the far side of the boards is at Max.Z and the
		// near side at Min.Z.
		Vector3 behind = new(7, 0.5f, boards.WorldBounds.Max.Z + 0.4f), inFront = new(9, 0.5f, boards.WorldBounds.Min.Z - 1);
		// The third ball is below the ground and must be hidden by the pitch.
		Vector3[] places = [behind, inFront, new(1, -0.3f, 22)];
		Array.ForEach(places, at => Studio.Ball(at));
		var balls = studio.TakeScreenshot("kept-balls");
		Assert.Equal([false, true, false], places.Select(at => balls.Differs(plain, Pixel(studio.Camera, at))));

		// The stadium may come from a cached image, so this checks that a change in the scene
		// still reaches the window.
		World.Find("Lines")!.Active = false;
		studio.Wait(0.3);
		var changes = studio.TakeScreenshot("kept-changed").FindChanges(balls, tolerance: 60);
		// The top of the boards divides the picture: the pitch with its lines is below this height
		// and the spectators are above it.
		var crowd = Pixel(studio.Camera, boards.WorldBounds.Max).Y;
		Assert.True(changes.Count(at => at.Y < crowd) > 2000, "the lines have disappeared");
		Assert.True(changes.Count(at => at.Y > crowd) > 2000, "the spectators have moved");
	}

	[Fact]
	public void A_moving_keeper_leaves_afterimages_that_do_not_hide_the_rest_of_the_pitch()
	{
		using var studio = new Studio();
		studio.MoveCamera(new(0, 2.6f, 11.7f), new(0, 1.3f, 30));
		var plain = studio.TakeScreenshot("copies-none");
		var keeper = Studio.Pose(Studio.Keeper(), "gk_ready", 0, new(0, 0, 20));
		studio.TakeScreenshot("copies-keeper");
		ramEffect.Instance.OpenTrailEffect(keeper);
		studio.Wait(0.3);
		// Moves the keeper aside only after the effect has run for a while, so that whatever is
		// seen at the old place is an after-image.
		keeper.Position += new Vector3(1.5f, 0, 0);
		var stepped = studio.TakeScreenshot("copies");

		Assert.True(stepped.Differs(plain, Pixel(studio.Camera, new(0, 1, 20))), "an after-image is visible at the old position");
		// At most a fifth of the window, 184320 pixels, may change, or the effect would cover more
		// than the keeper's surroundings.
		Assert.InRange(stepped.FindChanges(plain).Count, 2000, 1280 * 720 / 5);
	}

	[Fact]
	public void A_stronger_blur_removes_more_detail()
	{
		using var studio = new Studio();
		studio.MoveCamera(new(0, 2.6f, 11.7f), new(0, 1.3f, 30));
		var contrasts = Array.ConvertAll([0, 0.25f, 0.6f, 1], strength =>
		{
			studio.Camera.Blur = strength;
			var photo = studio.TakeScreenshot($"blur-{strength * 100:0}", 960, 540);
			// Averages the squared colour difference between each pixel and its left neighbour,
			// which falls as detail disappears. The columns at the left edge are left out, because
			// the first has no neighbour.
			return photo.Pixels.Where(at => at.X > 2).Average(at => Vector3.DistanceSquared(photo[at], photo[at - Vector2.UnitX]));
		});
		// Each strength must remove at least a fifth of the contrast that the previous one left.
		Assert.All(contrasts.Zip(contrasts.Skip(1)), pair => Assert.True(pair.Second < pair.First * 0.8, string.Join(' ', contrasts)));
	}

	[Fact]
	public void Large_textures_are_removed_from_the_GPU_when_they_are_no_longer_used()
	{
		using var studio = new Studio();
		List<Texture> textures = [];
		Screenshots.UseWindow(window =>
		{
			var gpu = window.Renderer.Gpu;
			// Each texture takes 2048 * 2048 * 4 bytes, or 16 MiB, so all of them need 256 MiB.
			// The list keeps them alive, so the first one can only leave the GPU because it is no
			// longer drawn, not because it was collected.
			for (var i = 0; i < 16; i++)
			{
				textures.Add(new(2048, 2048, static t => new(t.Width * t.Height * 4)));
				gpu.GetTexture(textures[^1]);
				gpu.FreeUnused();
			}
		});
		Assert.NotNull(textures[^1].Uploaded);
		Assert.Null(textures[0].Uploaded);
	}

	[Fact]
	public void Drawing_allocates_no_memory()
	{
		using var studio = new Studio();
		studio.ShowStadium(7);
		studio.MoveCamera(new(0, 2.6f, 11.7f), new(0, 4, 30));
		Studio.Pose(Studio.Keeper(), "gk_ready", 0, new(0, 0, 30));
		Effects.Instance.Play(EffectID.Fireworks, new(0, 2, 25));
		studio.Wait(0.5);
		studio.TakeScreenshot("garbage", 960, 540);
		Screenshots.UseWindow(window =>
		{
			// The first run is not checked, since code and buffers that are needed only once may
			// still be created in it.
			MeasureAllocation(moving: true);
			Assert.Equal((0, 0), (MeasureAllocation(moving: false), MeasureAllocation(moving: true)));

			long MeasureAllocation(bool moving)
			{
				var before = GC.GetAllocatedBytesForCurrentThread();
				for (var i = 0; i < 6; i++)
				{
					// The tiny movement changes the view in each frame, while the other case draws
					// an unchanged view.
					studio.Camera.Node.LocalPosition += moving ? new(0.001f, 0, 0) : default;
					window.Draw();
				}
				return GC.GetAllocatedBytesForCurrentThread() - before;
			}
		});

		// Without a camera the scene needs no resources, which gives a stable count to compare
		// with.
		studio.Camera.Enabled = false;
		var count = CountUsedResources();
		Screenshots.UseWindow(window =>
		{
			// Creates one surface, one texture and one mesh that nothing refers to afterwards, so
			// the final count must fall back to the earlier one.
			window.Renderer.Gpu.GetSurface(new(64, 64));
			window.Renderer.Gpu.GetTexture(new(4, 4));
			window.Renderer.Gpu.Upload(new() { Positions = new Vector3[3], Indices = [0, 1, 2] });
			Assert.Equal(count + 3, window.Renderer.Gpu.Count);
		});
		Assert.Equal(count, CountUsedResources());

		static int CountUsedResources()
		{
			var count = 0;
			GC.Collect();
			Screenshots.UseWindow(window =>
			{
				// Collecting garbage first releases the owners. The many calls then let resources
				// go that are only freed after being unused for some time.
				for (var i = 0; i < 700; i++)
					window.Renderer.Gpu.FreeUnused();
				count = window.Renderer.Gpu.Count;
			});
			return count;
		}
	}
}
