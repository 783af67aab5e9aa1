/*
 * Renders moments of a penalty as images, and arranges them in sheets, cards and video pictures.
 * RenderMatch is the centre: it reads a request as an array of strings, gets the stadium, poses
 * the avatars, finds the camera and passes everything to RenderScene. The methods for sheets,
 * cards and videos build such requests themselves and call RenderMatch. Stadiums, avatars and the
 * frame renderer are shared between images, so each request has to set the state it depends on.
 * RenderCrowdTextures works separately: it draws the spectators cell by cell and hands its sheets
 * to RenderDistantStand.
 */
using System.Numerics;
using System.Text.Json;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Look;

/// <summary>Renders images of whole matches, and the textures of the spectators.</summary>
public sealed unsafe partial class Sheets
{
	/// <summary>
	/// Keeps each stadium after its first use, so the state of its net and crowd also carries over
	/// to the next image.
	/// </summary>
	readonly Dictionary<string, Stadium> loadedStadiums = [];

	const float KickTime = 0.8f, FlightTime = 0.62f;

	Stadium GetStadium(string name) =>
		loadedStadiums.TryGetValue(name, out var known) ? known : loadedStadiums[name] = new Stadium(renderer, name);

	/// <summary>
	/// match:STADIUM:CAMERA:W:H:SECOND:SCENE renders a moment of a match. CAMERA is a camera of the match file, a camera clip and its time
	/// (LgReplay1@0.8), or six numbers: position and target. SCENE is kick (the foot meets the ball at 0.8 s, the ball reaches the goal at
	/// 1.42 s and is in the net from 1.55 s), shooter or keeper (who has won the round), versus (before the match), menu or empty.
	/// </summary>
	Image RenderMatch(string[] fields)
	{
		// fields[0] isn't read here. Callers put "match" there to keep the other positions right.
		var stadium = GetStadium(fields[1]);
		int width = fields.Length > 3 ? int.Parse(fields[3]) : 1280, height = fields.Length > 4 ? int.Parse(fields[4]) : 720;
		var time = fields.Length > 5 ? float.Parse(fields[5]) : 0.55f;
		var scene = fields.Length > 6 ? fields[6] : "kick";
		// The stadium may have been used for an earlier kick, whose dent would otherwise still be
		// in the net.
		stadium.Net.Reset();
		// && binds more tightly than ||, so the time matters for the kick alone. A kick at 1.56 s
		// is past 0.8 + 0.62 = 1.42 s and gets the share 0.85, while one at 1.30 s gets 0.35.
		if (stadium.Crowd is { } crowd)
			(crowd.AnimationTime, crowd.CheeringShare) =
				(time, scene is "shooter" or "keeper" || scene == "kick" && time > KickTime + FlightTime ? 0.85f : 0.35f);
		// Stays null in scenes without a kick, and then the frame has no ball.
		Vector3? ballPosition = null;
		// An unknown scene name also ends up in PoseKick. "DummyShootCamera" has 16 characters, so
		// what follows selects the shooting position: DummyShootCamera5 gives "5". Other cameras
		// use position 3.
		List<Avatar> avatars = scene switch
		{
			"shooter" => [PlaceAvatar(stadium, cachedShooter ??= CreateMan(), "Dummy_st_finished00", "st_round_win_09", time)],
			"keeper" => [PlaceAvatar(stadium, cachedKeeper ??= CreateMan("cloth/cloth_keeper"), "Dummy_gk_finished00",
				"gk_round_win04", time)],
			"versus" => [PlaceAvatar(stadium, cachedShooter ??= CreateMan(), "Player1Pos", "showup_1", time),
				PlaceAvatar(stadium, cachedWoman ??= CreateWoman(), "Player2Pos", "showup_3", time)],
			"empty" => [],
			"menu" => [PlaceAvatar(stadium, cachedShooter ??= CreateMan(), "ChallengePlayer", "idle", time)],
			_ => PoseKick(stadium, fields[2].StartsWith("DummyShootCamera") && fields[2].Length > 16 ? fields[2][16..] : "3", time,
				out ballPosition),
		};
		// A single avatar gets the shadow area centred below it. With two avatars or none, the
		// area is centred on a fixed point at z = 25.5.
		return RenderScene(width, height, GetCamera(stadium, fields[2]), stadium.Light, avatars, ballPosition, stadium,
			avatars.Count != 1 ? new(0, 25.5f) : new(avatars[0].WorldMatrix.Translation.X, avatars[0].WorldMatrix.Translation.Z));
	}

	/// <summary>
	/// Created when a scene first needs them, then reused. PlaceAvatar overwrites their place and
	/// pose, so one of them can't appear twice in an image.
	/// </summary>
	Avatar? cachedShooter, cachedKeeper, cachedWoman;

	/// <summary>
	/// Throws if no clip has this name.
	/// </summary>
	GlbFile.Clip GetClip(string name) => Avatar.ReadAllClips(renderer).Clips.First(c => c.Name == name);

	/// <summary>
	/// Changes the given avatar and returns the same object, so that it can be used inside a list.
	/// </summary>
	Avatar PlaceAvatar(Stadium stadium, Avatar avatar, string positionName, string clip, float time)
	{
		avatar.WorldMatrix = stadium.MatchRig[positionName];
		avatar.Pose(GetClip(clip), time);
		return avatar;
	}

	List<Avatar> PoseKick(Stadium stadium, string positionSuffix, float time, out Vector3? ballPosition)
	{
		// Poses the shooter, the keeper and the ball for the same second, so that separately
		// rendered images fit together.
		var shooter = PlaceAvatar(stadium, cachedShooter ??= CreateMan(), "DummyShoot" + positionSuffix, "st_shoot_inplace2", time);
		// The offset is on the left of the product, so it follows the shooter's own axes. It grows
		// evenly until the kick: at 0.4 s it's (-0.275, 0, 1.05), and from 0.8 s on it stays at
		// its full length.
		shooter.WorldMatrix = Matrix4x4.CreateTranslation(new Vector3(-0.55f, 0, 2.1f) * Math.Min(1, time / KickTime))
			* shooter.WorldMatrix;
		// This waiting pose holds until 1.0 s. After that, the dive below replaces both the matrix
		// and the pose.
		var keeper = PlaceAvatar(stadium, cachedKeeper ??= CreateMan("cloth/cloth_keeper"), "Dummy_gk", "gk_ready", 0.3f);
		if (time > KickTime + 0.2f)
		{
			// The dive starts 0.2 s after the kick, so a match time of 1.30 s is 0.30 s into the
			// dive. Its transform is relative to the keeper's place, hence the multiplication by
			// the rig's matrix.
			var moment = new Dive(2.2f, 1.3f, n => GetClip(n).Length).GetMoment(time - KickTime - 0.2f);
			keeper.WorldMatrix = moment.Transform * stadium.MatchRig["Dummy_gk"];
			keeper.Pose(GetClip(moment.Clip), moment.Time);
		}
		Vector3 start = stadium.MatchRig["DummyBall" + positionSuffix].Translation + new Vector3(0, 0.168f, 0);
		Vector3 corner = new(2.72f, 2.05f, 30), insideNet = new(2.80f, 1.75f, 32.95f);
		// flightProgress isn't clamped, because values below 0 and from 1 on select the other
		// cases below. At 1.56 s it's about 1.23, and netProgress is 0.14 / 0.13, clamped to 1.
		float flightProgress = (time - KickTime) / FlightTime, netProgress = Math.Clamp((time - KickTime - FlightTime) / 0.13f, 0, 1);
		// The ball rests, flies to the corner, then moves on into the net. The added arc is 0 at
		// both ends of the flight, so the pieces join without a jump, and it's highest halfway, at
		// 1.1 * 0.25 = 0.275.
		var position = flightProgress <= 0 ? start
			: flightProgress < 1
				? Vector3.Lerp(start, corner, flightProgress) + new Vector3(0, 1.1f * flightProgress * (1 - flightProgress), 0)
			: Vector3.Lerp(corner, insideNet, netProgress);
		// The ball passes this depth about three quarters of the way from the corner to its last
		// position, at about 1.52 s. The net was reset in RenderMatch, so it's pushed out for this
		// position alone.
		if (position.Z > 32.2f)
			stadium.Net.PushOut(position, 0.168f);
		// The ball turns by 9 radians per second after the kick. Until then, it keeps the frame
		// renderer's default rotation.
		frameRenderer.BallRotation = Quaternion.CreateFromYawPitchRoll(0.6f, 0.5f + Math.Max(0, time - KickTime) * 9, 0);
		ballPosition = position;
		return [shooter, keeper];
	}

	/// <summary>
	/// Tries the forms in turn: a clip and a time joined by @, six numbers separated by commas, and
	/// otherwise the name of one of the stadium's cameras.
	/// </summary>
	Camera3D GetCamera(Stadium stadium, string name)
	{
		if (name.Split('@') is [var clip, var time])
			return GetClipCamera(stadium, clip, float.Parse(time));
		if (name.Split(',') is not { Length: 6 } parts)
			return stadium.GetCamera(name);
		var numbers = parts.Select(float.Parse).ToArray();
		// Requests count x in the opposite direction to the world, so both x values change sign:
		// "-2.6,0.55,20.6" becomes a position at x = 2.6.
		return CreateCamera(new(-numbers[0], numbers[1], numbers[2]), new(-numbers[3], numbers[4], numbers[5]), 40);
	}

	/// <summary>Returns a camera at a moment of one of its clips.</summary>
	Camera3D GetClipCamera(Stadium stadium, string clipName, float time)
	{
		var file = Avatar.ReadFile(Path.Combine(renderer.ContentFolder, "Scenes/cameras.glb"));
		var clip = file.Clips.First(c => c.Name == clipName);
		var rig = new Rig(file);
		// The matrices are calculated from the sampled pose, so sampling has to come first and
		// reading the camera's matrix last.
		rig.Sample(clip, time);
		rig.UpdateWorldMatrices();
		var matrix = rig["camera"];
		// A clip with extras is relative to the node of the stadium's rig that "mount" names.
		// Without extras, the matrix is used as it is.
		if (clip.Extras.ValueKind == JsonValueKind.Object)
			matrix *= stadium.MatchRig[clip.Extras.GetProperty("mount").GetString()!];
		// The camera looks along its node's +z axis. TransformNormal leaves out the translation,
		// so the target is a point just in front of the position.
		return CreateCamera(matrix.Translation, matrix.Translation + Vector3.TransformNormal(Vector3.UnitZ, matrix), 40);
	}

	/// <summary>
	/// Chooses the scene by the clip's name, so that the person the camera is made for is in the
	/// picture. Names outside these cases show the kick.
	/// </summary>
	static string SceneOfClip(string clip) => clip switch
	{
		"StFinish" => "shooter",
		"GkFinish" => "keeper",
		_ => clip.StartsWith("Cam_") ? "menu" : "kick"
	};

	/// <summary>cameras:STADIUM:COUNT renders each camera clip as a row of small images, while a player shoots.</summary>
	Image RenderCameras(string[] fields)
	{
		var clips = Avatar.ReadFile(Path.Combine(renderer.ContentFolder, "Scenes/cameras.glb")).Clips;
		int count = int.Parse(fields[2]), width = 208, height = 117;
		var sheet = GenImageColor(width * count, height * clips.Count, Color.Black);
		for (var row = 0; row < clips.Count; row++)
			for (var i = 0; i < count; i++)
			{
				var name = clips[row].Name;
				// The images are spread from the start to the end of the clip: for a clip of 2 s
				// and a count of 5, they show 0, 0.5, 1, 1.5 and 2 s.
				var time = clips[row].Length * i / (count - 1);
				// The match runs more slowly than the camera: 2 s of a replay clip cover 1.2 s of
				// the match, and 2 s of another clip cover 1 s.
				var matchTime = name.StartsWith("LgReplay") ? time * 0.6f : time * 0.5f;
				var image = RenderMatch(["match", fields[1], $"{name}@{time}", $"{width}", $"{height}", $"{matchTime}", SceneOfClip(name)]);
				DrawAndUnload(ref sheet, image, i * width, row * height, i == 0 ? name : $"{time:0.0}");
			}
		return sheet;
	}

	/// <summary>stadiums:W:H renders every stadium from behind the shooter, and below that from other positions.</summary>
	Image RenderStadiums(string[] fields)
	{
		int width = int.Parse(fields[1]), height = int.Parse(fields[2]);
		// The order of the properties decides the order of the sheet, and the first 11 are used.
		var scenes = JsonDocument.Parse(File.ReadAllText(Path.Combine(renderer.ContentFolder, "Scenes/scenes.json")))
			.RootElement.EnumerateObject().ToArray();
		// Entry i belongs to scene i of scenes.json, so a change of the order there has to be
		// repeated here.
		string[] otherCameras = ["-24,11,-12,6,2,30", "15,8,-16,-4,4,30", "-22,13,-18,5,2,26", "9,3.2,17,-5,3.6,40", "-26,10,-16,6,1,22",
			"22,9,26,-10,3,-20", "-18,9,20,10,5,-20", "-24,14,-24,6,2,26", "-22,10,-8,8,2,30", "6,3.5,6,-14,2.5,34", "-20,7,-4,6,2,34"];
		var sheet = GenImageColor(width * 4, height * 6, Color.Black);
		for (var i = 0; i < 12; i++)
		{
			// Each group of four stadiums takes two rows. For i = 5, integer division gives column
			// 1 and row 2, and the other view goes into row 3. The twelfth place shows the
			// spectators from close by.
			int x = i % 4 * width, y = i / 4 * 2 * height;
			// These requests leave out the scene, so RenderMatch shows the kick. At 0.62 s, the
			// shooter is still running and the ball lies at its start.
			string[] behindShooter = ["match", i < 11 ? scenes[i].Name : "01", i < 11 ? "ShootCamera" : "-8.6,2.6,33,-9.5,3.6,44",
				fields[1], fields[2], "0.62"];
			string[] otherPosition = ["match", i < 11 ? scenes[i].Name : "04", i < 11 ? otherCameras[i] : "11,2.4,32.5,9.5,3.4,44",
				fields[1], fields[2], "0.62"];
			DrawAndUnload(ref sheet, RenderMatch(behindShooter), x, y,
				i < 11 ? scenes[i].Value.GetProperty("title").GetString() : "the fans");
			DrawAndUnload(ref sheet, RenderMatch(otherPosition), x, y + height);
		}
		return sheet;
	}

	/// <summary>cards renders an image of every stadium for the screens on which players choose one.</summary>
	void RenderStadiumCards(string folder)
	{
		(string Name, string Stadium, string Camera)[] cards =
		[
			("block_stadium_01", "01", "-11,2.6,12,2.5,4.3,36"), ("block_stadium_02", "02", "-9,3.0,11,3.5,4.7,36"),
			("block_stadium_03", "03", "11,2.6,12,-1.5,4.7,36"), ("block_stadium_04", "04", "-10,1.6,17,3,5.6,38"),
			("block_stadium_05", "05", "-14,5,4,1,5.4,36"), ("block_stadium_06", "06", "13,5.5,8,-2,6.2,38"),
			("block_stadium_07", "07", "12,2.6,12,-2,5.6,38"), ("block_stadium_08", "08", "-13,4.5,7,1.5,6.6,38"),
			("block_stadium_09", "01", "-11,2.6,12,2.5,4.3,36"), ("block_pve_01", "Pve", "-11,2.6,12,3,4.2,36"),
			("block_pve_02", "PVE_ST", "-8,2.2,15,3,3.9,36"), ("block_pve_03", "PVE_SB", "10,2.4,13,-3,4.2,36"),
		];
		Directory.CreateDirectory(folder);
		foreach (var (name, stadium, camera) in cards)
		{
			// The career's images are also used behind its map, so they are more than twice as wide.
			var (width, height) = name.Contains("pve") ? (1024, 640) : (512, 320);
			// The scene "empty" has neither avatars nor a ball, so the card shows just the
			// stadium.
			var image = RenderMatch(["match", stadium, camera, $"{width}", $"{height}", "0.6", "empty"]);
			if (name.EndsWith("09"))                                        // not playable yet, so hide it in mist
			{
				// Grayscale leaves a single channel, so the image has to return to RGB before a
				// tint can colour it.
				ImageBlurGaussian(ref image, 4);
				ImageColorGrayscale(ref image);
				ImageFormat(ref image, PixelFormat.UncompressedR8G8B8);
				ImageColorTint(ref image, new Color(168, 190, 236, 255));
			}
			ExportImage(image, Path.Combine(folder, name + ".png"));
			UnloadImage(image);
		}
	}

	/// <summary>videos renders three images for each video: the kick, the ball at the goal, and the player who celebrates.</summary>
	void RenderVideoImages(string folder)
	{
		// Each moment holds a camera, a second and a scene, which become the fields 2, 5 and 6 of
		// a request.
		string[][] goal =
		[
			["-2.6,0.55,20.6,-0.2,0.85,18.6", "0.78", "kick"], ["-5.4,2.4,35.6,-2.6,1.6,32", "1.56", "kick"],
			["StFinish@2.2", "0.45", "shooter"]
		];
		// The kick scene ends with the ball in the net, so these kick moments lie before 1.42 s,
		// when the ball reaches the corner.
		string[][] save =
		[
			["LgReplay4@0.9", "0.72", "kick"], ["1.2,1.2,25.2,-1.6,1.25,31", "1.30", "kick"],
			["GkFinish@1.8", "0.8", "keeper"]
		];
		(string Stadium, string[][] Moments)[] videos = [("04", goal), ("03", save), ("08", goal), ("07", save)];
		// Videos and images are numbered from 1, so the names run from film-1-1.jpg to
		// film-4-3.jpg.
		for (var video = 0; video < videos.Length; video++)
			foreach (var (image, moment) in videos[video].Moments.Index())
			{
				var frame = RenderMatch(["match", videos[video].Stadium, moment[0], "1280", "720", moment[1], moment[2]]);
				ExportImage(frame, Path.Combine(folder, $"film-{video + 1}-{image + 1}.jpg"));
				UnloadImage(frame);
			}
	}

	/// <summary>
	/// moments:W:H renders a penalty from the walk onto the pitch to the celebration, with a different stadium for each moment.
	/// </summary>
	Image RenderMatchMoments(string[] fields)
	{
		// Each entry is stadium, camera, second and scene. A camera may contain commas but no
		// colon, because the entry is split at colons. Nine entries fill the sheet of three by
		// three.
		string[] moments =
		[
			"04:MatchCamera:0.9:versus", "01:ShootCamera:0.5:kick", "07:-2.6,0.55,20.6,-0.2,0.85,18.6:0.78:kick",
			"03:1.2,1.2,25.2,-1.6,1.25,31:1.30:kick", "05:-5.4,2.4,35.6,-2.6,1.6,32:1.56:kick", "08:KeeperCamera:0.8:kick",
			"06:GkFinish@1.8:0.8:keeper", "02:LgReplay4@0.9:0.72:kick", "08:StFinish@2.2:0.45:shooter",
		];
		int width = int.Parse(fields[1]), height = int.Parse(fields[2]);
		var sheet = GenImageColor(width * 3, height * 3, Color.Black);
		for (var i = 0; i < moments.Length; i++)
		{
			var parameters = moments[i].Split(':');
			var image = RenderMatch(["match", parameters[0], parameters[1], fields[1], fields[2], parameters[2], parameters[3]]);
			DrawAndUnload(ref sheet, image, i % 3 * width, i / 3 * height);
		}
		return sheet;
	}

	/// <summary>
	/// speed:STADIUM:CAMERA:W:H prints the render time of a frame in milliseconds, as in the game. On a busy machine, use the CPU time.
	/// </summary>
	void MeasureSpeed(string[] fields)
	{
		// The image is thrown away. Rendering it first keeps the loading of the stadium and
		// avatars out of the measured times. Width and height are required here, although
		// RenderMatch has defaults for them.
		UnloadImage(RenderMatch(fields));
		var renderTexture = LoadRenderTexture(int.Parse(fields[3]), int.Parse(fields[4]));
		void Measure(string name, Action action)
		{
			double bestTime = double.MaxValue, bestCpuTime = double.MaxValue;
			// Keeps the best of four passes, because other work on the machine can only make a
			// pass slower.
			for (var pass = 0; pass < 4; pass++)
			{
				var stopwatch = System.Diagnostics.Stopwatch.StartNew();
				var cpuTimeBefore = Environment.CpuUsage.TotalTime;
				const int Frames = 30;
				for (var i = 0; i < Frames; i++)
					action();
				// Reading the texture back makes the processor wait until the graphics card has
				// finished, so the queued drawing counts too. The cost of the copy is spread over
				// 30 frames.
				UnloadImage(LoadImageFromTexture(renderTexture.Texture));
				bestTime = Math.Min(bestTime, stopwatch.Elapsed.TotalMilliseconds / Frames);
				bestCpuTime = Math.Min(bestCpuTime, (Environment.CpuUsage.TotalTime - cpuTimeBefore).TotalMilliseconds / Frames);
			}
			Console.WriteLine($"{name,-24}{bestTime,7:0.0} ms, {bestCpuTime,6:0.0} ms of CPU time");
		}
		void DrawFrame()
		{
			frameRenderer.RenderShadows();
			BeginTextureMode(renderTexture);
			ClearBackground(Color.Black);
			frameRenderer.Draw();
			EndTextureMode();
		}
		Measure("whole frame", DrawFrame);
		Measure("shadows", frameRenderer.RenderShadows);
		var avatars = frameRenderer.Avatars;
		// The measurements below run without avatars, so compare them with "without figures" and
		// not with the whole frame.
		frameRenderer.Avatars = [];
		Measure("without figures", DrawFrame);
		foreach (var part in new[] { "sky", "ground", "lines", "shadow", "stands", "crowd", "net", "lamps" })
		{
			// Each turn replaces the part before it, so the skipped parts don't add up.
			Stadium.SkippedPart = part;
			Measure("... nor " + part, DrawFrame);
		}
		// The field is static, so a value left here would also affect later images.
		Stadium.SkippedPart = "";
	}

	/// <summary>
	/// crowd renders the textures of the spectators (48 frames: 21 seated,
	/// 20 standing, 7 sitting down), and an image of a full distant stand.
	/// </summary>
	void RenderCrowdTextures(string folder)
	{
		// Eight columns and six rows give exactly the 48 cells. The visible width follows from the
		// shape of a cell: 2.2 * 84 / 140 = 1.32.
		const int CellWidth = 84, CellHeight = 140, Columns = 8, Rows = 6;
		const float VisibleHeight = 2.2f, VisibleWidth = VisibleHeight * CellWidth / CellHeight, GroundHeight = -0.04f;
		var animations = Avatar.ReadAllClips(renderer);
		(string Name, string Gender, string[] ExtraMeshes, string Eyes, string Skin, Vector4 TrouserColour)[] kinds =
		[
			("boy1", "male", ["mesh_hair02=hair/mesh_hair00_brown"], "eye/eye00", "skin/skin00", new(0.28f, 0.36f, 0.56f, 1)),
			("boy2", "male", ["mesh_hair01", "mesh_beard00"], "eye/eye02", "skin/skin03", new(0.30f, 0.29f, 0.33f, 1)),
			("girl1", "female", ["mesh_hair05=hair/mesh_hair00_blond"], "eye/eye26", "skin/skin01", new(0.42f, 0.50f, 0.68f, 1)),
			("girl2", "female", ["mesh_hair06=hair/mesh_hair00_black"], "eye/eye04", "skin/skin02", new(0.24f, 0.25f, 0.38f, 1)),
		];
		Directory.CreateDirectory(folder);
		var sheets = new List<(Image Colour, Image Shape)>();
		foreach (var kind in kinds)
		{
			string gender = kind.Gender;
			// The order matters, because the colours below are set by position: 3 is the leg, 6
			// the lower clothing and 7 the boot.
			string[] meshes = [$"mesh_head{gender}", $"mesh_body{gender}_neck", $"mesh_body{gender}_arm", $"mesh_body{gender}_leg=plain",
				$"mesh_hand{gender}", $"mesh_clothup{gender}=plain", $"mesh_clothdown{gender}=plain", $"mesh_boot{gender}=plain",
				.. kind.ExtraMeshes];
			var avatar = new Avatar(renderer, meshes, kind.Eyes, "mouth/mouth04", skin: kind.Skin);
			avatar.Meshes[3].Colour = avatar.Meshes[6].Colour = kind.TrouserColour;           // long trousers
			avatar.Meshes[7].Colour = new(0.85f, 0.85f, 0.88f, 1);
			Image colourSheet = GenImageColor(CellWidth * Columns, CellHeight * Rows, Color.Blank),
				shapeSheet = GenImageColor(CellWidth * Columns, CellHeight * Rows, Color.Black);
			for (var i = 0; i < 48; i++)
			{
				// Cells 0 to 20 sit, 21 to 40 stand and 41 to 47 sit down. The last group starts
				// at frame 1 of its clip, since i - 40 is 1 for cell 41. The ranges in crowd.json
				// below must match.
				var (clip, clipFrame) = i < 21 ? ("crowd_sit", i) : i < 41 ? ("crowd_stand", i - 21) : ("crowd_down", i - 40);
				avatar.Pose(animations.Clips.First(c => c.Name == clip), clipFrame / 30f);
				// The middle of the view is at 1.1 - 0.04 = 1.06, so the cell reaches from just
				// below the ground to about 2.16.
				var target = new Vector3(0, VisibleHeight / 2 + GroundHeight, 0);
				var camera = new Camera3D(target + new Vector3(0, -1.2f, 20), target, Vector3.UnitY, VisibleHeight,
					CameraProjection.Orthographic);
				renderer.SetCamera(camera, LightFromFront(Light.Day) with { HazeRange = new(1000, 1000) });
				Image RenderCell(Action draw)
				{
					// Renders at three times the size and scales down, which smooths the edges.
					// The background has alpha 0, so that the person's outline can be read from
					// the alpha channel.
					var renderTexture = LoadRenderTexture(CellWidth * 3, CellHeight * 3);
					BeginTextureMode(renderTexture);
					ClearBackground(new Color(90, 70, 60, 0));
					BeginMode3D(camera);
					draw();
					EndMode3D();
					EndTextureMode();
					var image = LoadImageFromTexture(renderTexture.Texture);
					UnloadRenderTexture(renderTexture);
					ImageFlipVertical(ref image);
					ImageResize(ref image, CellWidth, CellHeight);
					return image;
				}
				var person = RenderCell(avatar.Draw);
				// Draws the same pose as a mask: the upper clothing is white and the rest black,
				// so red tells how much of a pixel is shirt.
				var mask = RenderCell(() =>
				{
					renderer.Set(renderer.SingleColourShader, "flatColour", new Vector4(0, 0, 0, 1));
					avatar.DrawShadow(renderer.SingleColourShader, x => x != "clothup");
					renderer.Set(renderer.SingleColourShader, "flatColour", new Vector4(1, 1, 1, 1));
					avatar.DrawShadow(renderer.SingleColourShader, x => x == "clothup");
				});
				for (var y = 0; y < CellHeight; y++)
					for (var x = 0; x < CellWidth; x++)
					{
						// The colour sheet's alpha holds the share of the shirt, not the opacity,
						// which goes into the shape sheet as grey. Outside the person, the mask
						// still has the background's red of 90, so its alpha is checked first.
						Color pixel = GetImageColor(person, x, y), maskPixel = GetImageColor(mask, x, y);
						int sheetX = i % Columns * CellWidth + x, sheetY = i / Columns * CellHeight + y;
						ImageDrawPixel(ref colourSheet, sheetX, sheetY,
							new Color(pixel.R, pixel.G, pixel.B, maskPixel.A == 0 ? (byte)0 : maskPixel.R));
						ImageDrawPixel(ref shapeSheet, sheetX, sheetY, new Color(pixel.A, pixel.A, pixel.A, (byte)255));
					}
				UnloadImage(person);
				UnloadImage(mask);
			}
			ExportImage(colourSheet, Path.Combine(folder, kind.Name + "_color&mask.png"));
			// ImageFormat changes the shape sheet in place, so the distant stand gets a copy made
			// before that.
			sheets.Add((colourSheet, ImageCopy(shapeSheet)));
			ImageFormat(ref shapeSheet, PixelFormat.UncompressedGrayscale);
			ExportImage(shapeSheet, Path.Combine(folder, kind.Name + "_alpha.png"));
		}
		// The clips are given as first cell and number of cells. The names of the kinds are
		// written out here, so they have to follow the list above.
		File.WriteAllText(Path.Combine(folder, "crowd.json"), $$"""
			{"kinds": ["boy1", "boy2", "girl1", "girl2"], "columns": {{Columns}}, "rows": {{Rows}},
			 "width": {{VisibleWidth:0.###}}, "height": {{VisibleHeight:0.###}}, "ground": {{GroundHeight}},
			 "clips": {"sit": [0, 21], "stand": [21, 20], "stand_to_sit": [41, 7]}, "secondsPerFrame": 0.033}

			""");
		RenderDistantStand(sheets, CellWidth, CellHeight, Columns);
	}

	/// <summary>
	/// Renders eight full rows of sixteen seats as an image that can be tiled.
	/// It's used for tiers that are too far away for single spectators.
	/// </summary>
	void RenderDistantStand(List<(Image Colour, Image Shape)> sheets, int cellWidth, int cellHeight, int columns)
	{
		const int Width = 1024, Height = 512, SeatsPerRow = 16, Rows = 8;
		var image = GenImageColor(Width, Height, new Color(52, 50, 92, 255));
		// 2.2 is the visible height of a cell, so one seat of 0.62 units fills 64 pixels. That
		// gives a scale of about 1.62, and a cell of 84 by 140 pixels covers about 136 by 227,
		// reaching over neighbouring seats and rows.
		float seatWidth = Width / (float)SeatsPerRow, rowHeight = Height / (float)Rows, scale = seatWidth / (0.62f * cellHeight / 2.2f);
		// Draw the distant rows first. The last one continues at the top of the next tile.
		for (var row = 0; row <= Rows; row++)
			for (var seat = 0; seat < SeatsPerRow; seat++)
			{
				// The seed depends on the place alone, so the image is the same on each run. Row 8
				// gets the seeds of row 0 and repeats its people at the lower edge.
				var random = new Random(row % Rows * 100 + seat);
				var (colour, shape) = sheets[random.Next(sheets.Count)];
				// About a third stand (cells 21 to 40) and the others sit (0 to 20). The cells for
				// sitting down aren't used.
				var cell = random.NextDouble() < 0.35 ? 21 + random.Next(20) : random.Next(21);
				var shirtColour = Crowd.RandomShirtColour(random);
				var brightness = 0.80f + 0.25f * random.NextSingle();
				float left = (seat + 0.5f + 0.3f * (random.NextSingle() - 0.5f)) * seatWidth - cellWidth * scale / 2,
					bottom = row * rowHeight + rowHeight * 0.25f;
				for (var y = 0; y < cellHeight * scale; y++)
					for (var x = 0; x < cellWidth * scale; x++)
					{
						int cellX = cell % columns * cellWidth + (int)(x / scale), cellY = cell / columns * cellHeight + (int)(y / scale);
						// The tile has no transparency, so a pixel is either drawn or left out.
						if (GetImageColor(shape, cellX, cellY).R < 110)
							continue;
						var pixel = GetImageColor(colour, cellX, cellY);
						var shirtShare = pixel.A / 255f;
						// Multiplies the shirt's share of the pixel by the shirt colour and leaves
						// the rest as it is. With a full share, 200 and 128 give about 100. The
						// brightness can exceed 1, hence the limit of 255.
						byte Mix(byte a, byte b) => (byte)Math.Min(255, a * (1 - shirtShare + shirtShare * b / 255f) * brightness);
						// Wraps sideways, so that a person cut off at one edge continues at the
						// other: x = -40 becomes 984.
						int imageX = ((int)(left + x) + Width) % Width, imageY = (int)(bottom - cellHeight * scale + y);
						// Row 8 reaches below the tile, and that part is dropped because row 0
						// shows the same people at the top. What rises above the tile in row 0
						// goes to the lower edge.
						if (imageY >= 0 && imageY < Height)
							ImageDrawPixel(ref image, imageX, imageY,
								new(Mix(pixel.R, shirtColour.R), Mix(pixel.G, shirtColour.G), Mix(pixel.B, shirtColour.B), (byte)255));
						else if (imageY < 0 && row == 0)
							ImageDrawPixel(ref image, imageX, imageY + Height,
								new(Mix(pixel.R, shirtColour.R), Mix(pixel.G, shirtColour.G), Mix(pixel.B, shirtColour.B), (byte)255));
					}
			}
		ExportImage(image, Path.Combine(renderer.ContentFolder, "Scenes/Textures/crowd_far.png"));
	}
}
