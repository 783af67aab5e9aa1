/*
 * Renders sheets of props, particle effects and career levels. RenderPropsOrEffects selects a
 * renderer by the first field of a request, and AddRowAbove calls it again for the example images
 * above a full sheet. Effects and props are drawn one per cell through RenderOnLawn, while
 * RenderCareerLevel builds a scene in a real stadium. In both cases the shadows are cast before
 * the render texture is opened, and the finished image is flipped and scaled down. The renderer,
 * the loaded effects and Stadium.SkippedPart are shared state, so images are made one after
 * another.
 */
using System.Numerics;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Look;

/// <summary>Renders sheets of props, effects and worn items.</summary>
public sealed unsafe partial class Sheets
{
	/// <summary>
	/// A first field that isn't listed here is treated as a request for props.
	/// </summary>
	Image RenderPropsOrEffects(string[] fields) => fields[0] switch
	{
		"effects" => RenderEffects(fields),
		"items" => RenderIcons(fields),
		"level" => RenderCareerLevel(fields),
		_ => RenderProps(fields),
	};

	/// <summary>
	/// effects:NAME,NAME,...:WIDTH OF A CELL:MOMENTS:ROWS PER COLUMN renders several moments of each effect, on the ball or player that it
	/// belongs to. "all" renders every effect.
	/// </summary>
	Image RenderEffects(string[] fields)
	{
		// The effects are kept in static state, so they're loaded just once.
		if (Particles.Effects.Count == 0)
			Particles.LoadAll(renderer.ContentFolder);
		if (fields[1] == "all")
		{
			string[] examples =
			[
				"level:08:640:360:Effects/Effect_PowerBall_InFlight,-1.6,7,1.5,1.2,3,3,12",
				"level:04:640:360:Effects/Effect_NinjaSmokeShell,0,.5,0,2.2",
				"level:07:640:360:Effects/Fireworks,0,-1,0,1.6",
			];
			// Calls itself with the full list of names. Rounding up the rows gives at most four
			// columns: 10 names need 3 rows.
			return AddRowAbove(examples, RenderEffects(
				["effects", string.Join(',', Particles.DistinctNames), "160", "3", $"{(Particles.DistinctNames.Count() + 3) / 4}"]));
		}
		var names = fields[1].Split(',');
		int size = fields.Length > 2 ? int.Parse(fields[2]) : 200, momentCount = fields.Length > 3 ? int.Parse(fields[3]) : 3;
		var rows = fields.Length > 4 ? int.Parse(fields[4]) : (names.Length + 2) / 3;
		// Names fill the sheet from top to bottom, and each column is as wide as all moments of an
		// effect. Seven names in three rows need three such columns.
		var sheet = GenImageColor(size * momentCount * ((names.Length + rows - 1) / rows), size * rows, Color.Black);
		var clips = Avatar.ReadAllClips(renderer).Clips;
		var player = CreateMan();
		var keeper = CreateMan("cloth/cloth_keeper");
		keeper.Pose(clips.First(c => c.Name == "gk_ready"), 0.3f);
		player.Pose(clips.First(c => c.Name == "idle"), 0.3f);
		var ball = new Prop(renderer, "CharacterCustomization/Ball/Models/ball00", "CharacterCustomization/Ball/Textures/ball_default");
		for (var i = 0; i < names.Length; i++)
		{
			var name = names[i];
			bool NameContains(params string[] parts) => parts.Any(p => name.Contains(p, StringComparison.OrdinalIgnoreCase));
			// Particles that stay in the world form a trail, which can be seen only if the effect
			// moves.
			var isMoving = Particles.Effects[name].Emitters.Any(e => e.StaysInWorld);
			// The name decides where an effect is shown. The order matters: movement comes before
			// the player, and the player before the ball. An effect without a match floats above
			// the grass.
			var isOnPlayer = !isMoving && NameContains("EnergyBar", "Drink", "Tired", "BigFan", "StartSkill", "Xuli", "Smoke", "body",
				"Rabbit", "tiger", "Knight_C", "Cowboy", "suit", "SoapB");
			var isFirework = NameContains("Fireworks");
			var isOnGround = isOnPlayer || isFirework || NameContains("Knight_G");
			var isOnBall = isMoving || !isOnPlayer && NameContains("Ball", "Banana", "Windproof", "Kick", "tiqiu");
			var isLarge = NameContains("color_bar", "ColoBar", "Region", "Wave");
			for (var moment = 0; moment < momentCount; moment++)
			{
				var effect = new Particles(name);
				var length = Particles.Effects[name].Loop ? 1.6f : Particles.Effects[name].Length;
				// Loops show their second half: with three moments, 0.8, 1.2 and 1.6 s. Effects
				// that end are sampled more densely at the start: for a length of 1 s, at about
				// 0.07, 0.36 and 0.75 s.
				var endTime = length * (Particles.Effects[name].Loop
					? 0.5f + 0.5f * moment / Math.Max(1, momentCount - 1)
					: MathF.Pow((moment + 0.45f) / momentCount, 1.4f));
				Vector3 restPosition = isOnGround ? default : isOnBall ? new(0, 0.168f, 0) : new(0, isLarge ? 1.5f : 1.0f, 0);
				// The path is counted back from endTime, so a moving effect arrives at (0, 1.2, 0)
				// for each moment and the camera can stay in one place.
				Vector3 PositionAt(float time) => isMoving
					? new Vector3((time - endTime) * 6, 1.2f + 1.2f * MathF.Sin(time * 2 - endTime * 2), (time - endTime) * 3)
					: restPosition;
				// Particles depend on their past, so the effect is simulated from 0 in steps of
				// 1/60 s. The position is set before each step, so that the step uses the right
				// place on the path.
				for (var time = 0f; time < endTime; time += 1 / 60f)
				{
					effect.Position = PositionAt(time);
					effect.Step(1 / 60f);
				}
				var isSmall = NameContains("Contact", "Dizzy", "Hat");
				// A moving effect travels towards +x, so the camera aims at a point behind it to
				// include the trail.
				var target = isOnGround ? new Vector3(0, isFirework ? 7.0f : 0.95f, 0) : isMoving ? new(-0.72f, 1.05f, 0) : restPosition;
				var visibleHeight = isFirework ? 15f : isOnPlayer ? 2.5f : isMoving ? 2.1f : isOnBall ? 1.25f
					: isLarge ? 4.0f : isSmall ? 0.8f : 1.6f;
				// Fireworks are seen from below and the other effects from slightly above.
				var direction = Vector3.Normalize(new Vector3(0, isFirework ? -0.25f : 0.42f, 1));
				// At this distance, an angle of 20.4 degrees covers about the visible height,
				// since 2 * 2.8 * tan(10.2) is about 1.01.
				var camera = CreateCamera(target + direction * visibleHeight * 2.8f, target, 20.4f);
				ball.WorldMatrix = Matrix4x4.CreateRotationY(0.7f) * Matrix4x4.CreateTranslation(PositionAt(endTime));
				var avatar = NameContains("NinjaSmoke") ? keeper : player;
				var image = RenderOnLawn(size, size, camera, LightFromFront(Light.Night), (figureShader, rigidShader) =>
				{
					// The function runs twice: with shaders for the shadows, and with null for the
					// picture itself.
					if (isOnBall)
						ball.Draw(figureShader, rigidShader);
					if (isOnPlayer && figureShader == null)
						avatar.Draw();
					else if (isOnPlayer)
						avatar.DrawShadow(figureShader!.Value);
				}, Vector2.Zero, () => effect.Draw(camera), 0.62f);
				// With three rows and three moments, effect 4 at moment 2 goes into column 1 * 3 +
				// 2 = 5 and row 1.
				DrawAndUnload(ref sheet, image, (i / rows * momentCount + moment) * size, i % rows * size, moment == 0 ? name : null);
			}
		}
		return sheet;
	}

	readonly Lawn lawn = new(renderer);

	/// <summary>Renders objects with their shadows on plain grass, in double size, and scales the image down.</summary>
	Image RenderOnLawn(int width, int height, Camera3D camera, Light light, Action<Shader?, Shader?> draw, Vector2 shadowCentre,
		Action? drawEffects = null, float brightness = 1)
	{
		renderer.ShadowCentre = shadowCentre;
		renderer.SetCamera(camera, light);
		// Calls draw for the shadows first, because the lawn shows the finished shadow texture.
		// The centre and the light have to be set before.
		renderer.CastShadows((figureShader, rigidShader) => draw(figureShader, rigidShader));
		var renderTexture = LoadRenderTexture(width * Oversampling, height * Oversampling);
		renderer.AspectRatio = width / (float)height;
		BeginTextureMode(renderTexture);
		ClearBackground(new Color((int)(40 * brightness), (int)(62 * brightness), (int)(108 * brightness), 255));
		BeginMode3D(camera);
		// The lawn is drawn without a depth test, so it would cover objects drawn before it.
		lawn.Draw(brightness);
		draw(null, null);
		drawEffects?.Invoke();
		EndMode3D();
		EndTextureMode();
		var image = LoadImageFromTexture(renderTexture.Texture);
		UnloadRenderTexture(renderTexture);
		// Render textures are stored upside down. The image is flipped first and then reduced by
		// the oversampling factor.
		ImageFlipVertical(ref image);
		ImageFormat(ref image, PixelFormat.UncompressedR8G8B8);
		ImageResize(ref image, width, height);
		return image;
	}

	/// <summary>
	/// level:STADIUM:W:H:THING;THING;...:CAMERA renders a career level from the shooter's position. THING is a path, the metres to the left
	/// of the centre, the metres in front of the goal line, rotation, clip and second, separated by commas. For an effect, it's
	/// Effects/NAME, left, in front, height, elapsed seconds, and the speed to the right, up and forward.
	/// </summary>
	Image RenderCareerLevel(string[] fields)
	{
		var stadium = GetStadium(fields[1]);
		int width = int.Parse(fields[2]), height = int.Parse(fields[3]);
		// Missing words count as 0, so a request can leave out values at its end.
		float ReadNumber(string[] words, int index) => words.Length > index ? float.Parse(words[index]) : 0;
		var animations = Avatar.ReadAllClips(renderer);
		var effects = fields[4].Split(';').Where(t => t.StartsWith("Effects/")).Select(t =>
		{
			var words = t.Split(',');
			if (Particles.Effects.Count == 0)
				Particles.LoadAll(renderer.ContentFolder);
			var effect = new Particles(words[0][8..]);
			for (var time = 0f; time < ReadNumber(words, 4); time += 1 / 60f)
			{
				// Runs from minus the elapsed time up to almost 0, so the effect ends near the
				// given place. "-1.6,7,1.5,1.2,3,3,12" starts at x = -1.6 + 1.2 * 3 = 2 and z = 23
				// - 14.4 = 8.6.
				var timeFromEnd = time - ReadNumber(words, 4);
				effect.Position = new(ReadNumber(words, 1) - timeFromEnd * ReadNumber(words, 5),
					ReadNumber(words, 3) + timeFromEnd * ReadNumber(words, 6),
					30 - ReadNumber(words, 2) + timeFromEnd * ReadNumber(words, 7));
				effect.Step(1 / 60f);
			}
			// ToArray runs the simulation now and once. A lazy sequence would build the effects
			// again at each use.
			return effect;
		}).ToArray();
		var props = fields[4].Split(';').Where(t => !t.StartsWith("Effects/")).Select(t =>
		{
			var words = t.Split(',');
			// The goal line is at z = 30, so an object 7 metres in front of it is at z = 23.
			var position = new Vector3(ReadNumber(words, 1), words[0].Contains("Bazi") ? 0.9f : 0, 30 - ReadNumber(words, 2));
			var prop = new Prop(renderer, words[0])
			{
				WorldMatrix = Matrix4x4.CreateRotationY(ReadNumber(words, 3) * MathF.PI / 180) * Matrix4x4.CreateTranslation(position),
			};
			// A prop with joints uses the clips shared with the avatars. The others bring clips in
			// their own file.
			if (words.Length > 4)
				prop.Pose((prop.Rig.File.Joints.Length > 0 ? animations : prop.Rig.File).Clips.First(c => c.Name == words[4]),
					ReadNumber(words, 5));
			return prop;
		}).ToArray();
		var shooter = PlaceAvatar(stadium, cachedShooter ??= CreateMan(), "Dummy_ShootPVE", "st_ready", 0.4f);
		// If the first effect is above the ground, the ball is placed in it, as for a shot in
		// flight. Otherwise, it lies on its marker.
		var ballPosition = effects.Length > 0 && effects[0].Position.Y > 0.1f
			? effects[0].Position
			: stadium.MatchRig["Dummy_BallPVE"].Translation + new Vector3(0, 0.168f, 0);
		var ball = new Prop(renderer, "CharacterCustomization/Ball/Models/ball00", "CharacterCustomization/Ball/Textures/ball_default")
		{
			WorldMatrix = Matrix4x4.CreateTranslation(ballPosition),
		};
		var camera = GetCamera(stadium, fields.Length > 5 ? fields[5] : "ShootCamera");
		renderer.AspectRatio = width / (float)height;
		renderer.ShadowCentre = new(0, 24.5f);
		renderer.SetCamera(camera, stadium.Light);
		renderer.CastShadows((figureShader, rigidShader) =>
		{
			foreach (var prop in props)
				prop.Draw(figureShader, rigidShader);
			ball.Draw(figureShader, rigidShader);
			shooter.DrawShadow(figureShader);
		});
		var renderTexture = LoadRenderTexture(width * Oversampling, height * Oversampling);
		BeginTextureMode(renderTexture);
		ClearBackground(Color.Black);
		BeginMode3D(camera);
		var replacesGoal = fields[4].Contains("Gate/");                  // this goal replaces the normal one
		// The frame is left out of the first half of the stadium and the net out of the second.
		// The field is static, so it's emptied again afterwards.
		Stadium.SkippedPart = replacesGoal ? "frame" : "";
		stadium.DrawBehindPlayers();
		foreach (var prop in props)
			prop.Draw();
		ball.Draw();
		shooter.Draw();
		Stadium.SkippedPart = replacesGoal ? "net" : "";
		stadium.DrawInFrontOfPlayers();
		Stadium.SkippedPart = "";
		foreach (var effect in effects)
			effect.Draw(camera);
		EndMode3D();
		EndTextureMode();
		var image = LoadImageFromTexture(renderTexture.Texture);
		UnloadRenderTexture(renderTexture);
		ImageFlipVertical(ref image);
		ImageFormat(ref image, PixelFormat.UncompressedR8G8B8);
		ImageResize(ref image, width, height);
		return image;
	}

	const string Pve = "GamePlay/PVE/PVE_";

	/// <summary>Returns all visible props. Characters get their own pose.</summary>
	string ListProps()
	{
		string[] folders = ["GamePlay/PVE", "GamePlay/PVE/Gate", "GamePlay", "SkillPrefabs/ThrowItems", "SkillPrefabs/DynamicPrefabs",
			"GamePlay/SportsBag", "UIPrefab", "UIPrefab/Window/Lottery"];
		var files = folders.SelectMany(f => Directory.GetFiles(Path.Combine(renderer.ContentFolder, f), "*.glb").Order()
			.Select(p => f + "/" + Path.GetFileNameWithoutExtension(p)));
		// Of the files whose names end with 2, those in the Gate folder are dropped, while a name
		// such as PVE_RoadBlock2 stays. The suffixes added below are the clip and time that
		// RenderProps splits off again.
		return string.Join(',', files.Where(f => !f.EndsWith("2") || !f.Contains("Gate/"))
			.Where(f => !f.EndsWith("_Floor") && !f.EndsWith("PVE_Ball") && !f.Contains("Oppplayer"))
			.Select(f => f.EndsWith("Streaker") ? f + "@run@0.25" : f.EndsWith("/PlayerWall") ? f + "@freekick_wall_wait@0.3" : f));
	}

	/// <summary>Returns a row of images with a sheet below it.</summary>
	Image AddRowAbove(string[] requests, Image sheet)
	{
		var images = requests.Select(request => RenderPropsOrEffects(request.Split(':'))).ToArray();
		// The first image sets the height of the row, so the list can't be empty and the other
		// images should have the same height.
		var result = GenImageColor(Math.Max(sheet.Width, images.Sum(image => image.Width)), images[0].Height + sheet.Height, Color.Black);
		var x = 0;
		foreach (var image in images)
		{
			DrawAndUnload(ref result, image, x, 0);
			x += image.Width;
		}
		DrawAndUnload(ref result, sheet, 0, images[0].Height);
		return result;
	}

	/// <summary>
	/// props:PATH,PATH,...:WIDTH OF A CELL:CELLS PER ROW:TURN renders single props, each as large as possible. PATH can end with =TEXTURE
	/// and @CLIP@TIME. "+" in front also shows the colliders.
	/// </summary>
	Image RenderProps(string[] fields)
	{
		if (fields[1] == "all")
		{
			string[] examples =
			[
				$"level:Pve:640:360:{Pve}Trash,1.4,3,180;{Pve}PlayerWall,-.2,3.5,180;{Pve}Desk,-2.2,5,180;{Pve}RoadBlock2,3.4,4,180",
				$"level:PVE_ST:640:360:{Pve}Car,2.6,5,90;{Pve}Streaker,-1.4,3,-90,run,0.2",
				$"level:PVE_SB:640:360:GamePlay/PVE/Gate/PVE_TrashGateBlue1,0,0,0",
			];
			return AddRowAbove(examples, RenderProps(["props", ListProps(), "160", "12"]));
		}
		var paths = fields[1].Split(',');
		var cellSize = fields.Length > 2 ? int.Parse(fields[2]) : 300;
		var columns = Math.Min(paths.Length, fields.Length > 3 ? int.Parse(fields[3]) : 6);
		var yaw = (fields.Length > 4 ? float.Parse(fields[4]) : -30) * MathF.PI / 180;
		var sheet = GenImageColor(cellSize * columns, cellSize * ((paths.Length + columns - 1) / columns), Color.Black);
		for (var i = 0; i < paths.Length; i++)
		{
			var words = paths[i].TrimStart('+').Split('@');
			var prop = new Prop(renderer, words[0].Split('=')[0], words[0].Contains('=') ? words[0].Split('=')[1] : null,
				showsColliders: paths[i][0] == '+');
			if (words.Length > 2)
			{
				var clips = prop.Rig.File.Joints.Length > 0 ? Avatar.ReadAllClips(renderer) : prop.Rig.File;
				prop.Pose(clips.Clips.First(c => c.Name == words[1]), float.Parse(words[2]));
			}
			// These models face towards -z.
			var facesBackwards = words[0].Contains("Gate/") || words[0].Contains("bazi_bg") || words[0].Contains("Lottery");
			var turn = facesBackwards ? yaw + MathF.PI : yaw;
			Vector3 centre = new(0, (prop.Min.Y + prop.Max.Y) / 2, 0), size = prop.Max - prop.Min;
			// Moves the middle of the model to the origin before turning it, so that it turns on
			// the spot. Its height isn't changed, so it keeps its relation to the grass.
			prop.WorldMatrix = Matrix4x4.CreateTranslation(-(prop.Min + prop.Max) / 2 * new Vector3(1, 0, 1))
				* Matrix4x4.CreateRotationY(turn);
			// Uses the diagonal of the base, which is the widest the model can get at any turn.
			// More than half of it leaves a margin: a base of 3 by 4 with a height of 1 gives 5 *
			// 0.62 = 3.1.
			var radius = MathF.Max(size.Y, MathF.Sqrt(size.X * size.X + size.Z * size.Z)) * 0.62f;
			// 12 degrees is half of the camera's 24, so the radius fills half of the image.
			var camera = CreateCamera(centre + Vector3.Normalize(new(0, 0.30f, 1)) * radius / MathF.Tan(12 * MathF.PI / 180), centre, 24);
			var image = RenderOnLawn(cellSize, cellSize, camera, LightFromFront(Light.Night), prop.Draw, Vector2.Zero);
			DrawAndUnload(ref sheet, image, i % columns * cellSize, i / columns * cellSize, Path.GetFileName(words[0]));
		}
		return sheet;
	}
}
