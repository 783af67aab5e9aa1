/*
 * Checks how player models are put together and changed: clothes, gloves, hair, faces, jersey
 * numbers, portraits, transparency and special effects. Most tests build a figure through
 * EntityGenerator or directly with BuildAvatarCharacter, then read the visible models, textures or
 * particles below its anchor nodes. The scene provides a logged-in player and the loaded
 * equipment, and its frames drive whatever needs time, such as portraits, swinging hair and
 * afterimages. Several tests build two looks in a row, because leftovers of the first one are what
 * they look for.
 */
using System.Numerics;
using Engine;
using ZT4.Client;
using Zt4Proto;
using Appearance = ZT4.Client.Appearance;

namespace Tests;

public sealed class AvatarTests : IDisposable
{
	readonly SceneUnderTest scene = new();

	public void Dispose() => scene.Dispose();

	/// <summary>Returns the names of the visible models at an anchor of the avatar.</summary>
	static string VisibleModels(Node figure, string anchor) =>
		string.Join(' ', figure.Child(anchor)!.Children.Where(c => c.ActiveInTree).Select(c => c.Name).Order());

	/// <summary>
	/// Returns just the part after the last slash of the texture's name, so the expected values
	/// don't depend on folders. A missing anchor or renderer ends the test with an exception.
	/// </summary>
	static string TextureName(Node figure, string anchor) => figure.Child(anchor)!.GetBelow<MeshRenderer>()!.Texture!.Name.Split('/')[^1];

	[Fact]
	public void The_local_player_only_wears_gloves_as_keeper()
	{
		// The figure is fetched once and read again after each change of round, so the generator
		// has to swap hands and gloves on this same node.
		var figure = EntityGenerator.Instance.MyPlayer(true, true, false);
		Assert.Equal("mesh_clothupmale", VisibleModels(figure, "Dummy_clothup"));
		Assert.Equal("mesh_bodymale_arm mesh_bodymale_leg mesh_bodymale_neck", VisibleModels(figure, "Dummy_body"));
		Assert.Equal("mesh_headmale", VisibleModels(figure, "Dummy_head"));
		Assert.Equal("mesh_handmale", VisibleModels(figure, "Dummy_hand"));
		// A null entry would mean that a skinned mesh refers to a bone that wasn't found in the
		// skeleton.
		Assert.All(figure.AllBelow<SkinnedRenderer>(), r => Assert.DoesNotContain(null, r.Bones));

		EntityGenerator.Instance.MyKeepRound();
		Assert.Equal("mesh_glove502", VisibleModels(figure, "Dummy_hand"));
		EntityGenerator.Instance.MyShootRound();
		Assert.Equal("mesh_handmale", VisibleModels(figure, "Dummy_hand"));
	}

	[Fact]
	public void An_opponent_does_not_inherit_the_previous_opponents_face_paint()
	{
		string FacePaintTexture(uint look)
		{
			var figure = EntityGenerator.Instance.OppPlayer(
				new() { Male = true, UserId = 9, BaseAppearanceDatas = new() { FaceTattoo = look } }, false)!;
			return figure.Child("Dummy_head")!.GetBelow<MeshRenderer>()!.Textures["paint"].Name.Split('/')[^1];
		}

		// Select runs in order, so the painted face comes first. The look with FaceTattoo 0 must
		// then give defaultTattoo rather than keep facemisc06.
		Assert.Equal(["facemisc06", "defaultTattoo"], new uint[] { 21307, 0 }.Select(FacePaintTexture));
	}

	[Fact]
	public void An_opponents_dyed_gloves_keep_their_colour()
	{
		const uint GlovesId = 1302;
		Appearance gloves = EquipManager.Instance.GetAppearance(EquipManager.Instance.GetEquipment(GlovesId)!.appearanceId)!;
		var plain = Assets.Load<Texture>(gloves.GetTextureResPath()![0])!;

		var figure = EntityGenerator.Instance.OppPlayer(
			new() { Male = true, UserId = 9, EquipDatas = { new IsEquipingData { Id = GlovesId, Rank = 1, DyeHue = 200 } } }, false)!;
		// While the local player shoots, the opponent is the keeper, the role in which gloves are
		// worn.
		EntityGenerator.Instance.MyShootRound();

		// The dye has to show in the pixels themselves, so they are compared with those of the
		// undyed texture instead of comparing names.
		Assert.NotEqual(plain.Pixels, figure.Child("Dummy_hand")!.GetBelow<MeshRenderer>()!.Texture!.Pixels);
	}

	[Fact]
	public void The_players_mouth_returns_to_normal_after_a_celebration()
	{
		var player = Assets.Spawn("GamePlay/CommonPlayer")!.Get<Player>()!;
		player.ChangeModel(EntityGenerator.Instance.MyPlayer(true, true, false), false);
		string MouthTextureDuring(AnimationId clip)
		{
			player.SetAnimationClip(clip);
			return player.GetModel()!.Child("Dummy_head")!.GetBelow<MeshRenderer>()!.Textures["mouth"].Name.Split('/')[^1];
		}
		var own = MouthTextureDuring(AnimationId.Idle);

		// The clips run one after another on the same model. GkReady therefore has to undo the
		// mouth that GkRoundWin03 has set, and give back the one seen during Idle.
		Assert.Equal(["mouth05", "mouth04", own],
			new[] { AnimationId.PlayerRoundLose02, AnimationId.GkRoundWin03, AnimationId.GkReady }.Select(MouthTextureDuring));
		// Without this check, a normal mouth that equals one of the celebration textures would let
		// the test pass although nothing was restored.
		Assert.DoesNotContain(own, "mouth05 mouth04");
	}

	[Theory]
	[InlineData("cloth_default", 220)]
	[InlineData("cowboy", 220)]
	[InlineData("cloth02", 0)]
	public void An_opponent_whose_jersey_has_the_same_colours_plays_in_blue(string shirt, float hue)
	{
		var opponentLook = new Appearance?[(int)Part.Count];
		opponentLook[(int)Part.Jersey] = new(Part.Jersey, "", shirt);
		var hues = new float[(int)Part.Count];

		// Choose writes its result into hues, which is indexed by part and starts with zeros. For
		// cloth_default and cowboy, jersey and shorts both become 220; for cloth02 both stay 0.
		SecondKit.Choose(opponentLook, hues);

		Assert.Equal((hue, hue), (hues[(int)Part.Jersey], hues[(int)Part.Shorts]));
	}

	[Fact]
	public void Body_parts_covered_by_clothes_are_not_drawn()
	{
		var avatar = new BuildAvatarCharacter("CharacterCustomization/Player/Prefab/player", "Bip01");
		// Rebuilds the same avatar each time, so every call also has to remove what the previous
		// look left behind. Parts that aren't passed get their default or stay empty.
		void Wear(bool male, params Appearance[] look) => avatar.Build(look, null, male, false);
		var figure = avatar.skeleton!;

		Wear(true, new Appearance(Part.Jersey, "mushroom_clothup", "mushroom"), new Appearance(Part.Shorts, "mushroom_clothdown", "mushroom"),
			new Appearance(Part.SkinColor, "", "skin03"));
		// The mushroom jersey and shorts cover arms and legs, so the neck is the only body mesh
		// left to draw.
		Assert.Equal("mesh_bodymale_neck", VisibleModels(figure, "Dummy_body"));
		Assert.Equal("skin03", TextureName(figure, "Dummy_head"));

		// The jersey has no model name and an unknown texture. It must fall back to the default
		// model for the gender and to cloth_default, while the shorts keep their valid cloth02.
		Wear(false, new Appearance(Part.Jersey, "", "no such cloth"),
			new Appearance(Part.Shorts, "mesh_clothdownmale|mesh_clothdownfemale", "cloth02"));
		Assert.Equal("mesh_clothupfemale", VisibleModels(figure, "Dummy_clothup"));
		Assert.Equal(("cloth_default", "cloth02"), (TextureName(figure, "Dummy_clothup"), TextureName(figure, "Dummy_clothdown")));
		Assert.Equal("mesh_bodyfemale_arm mesh_bodyfemale_leg mesh_bodyfemale_neck", VisibleModels(figure, "Dummy_body"));
		Assert.Equal("mesh_headfemale", VisibleModels(figure, "Dummy_head"));

		Wear(false, new Appearance(Part.Beard, "mesh_beard01", "beard_black"));
		Assert.Equal("mesh_beard01", VisibleModels(figure, "Dummy_beard"));
		// Empty names stand for no beard at all, so the anchor must end up without a visible
		// model.
		Wear(false, new Appearance(Part.Beard, "", ""));
		Assert.Equal("", VisibleModels(figure, "Dummy_beard"));
	}

	[Fact]
	public void A_new_jersey_number_replaces_the_old_one()
	{
		var avatar = new BuildAvatarCharacter("CharacterCustomization/Player/Prefab/player", "Bip01");
		avatar.Build([], null, true, false);
		// Looks the texture up on each call, so the comparisons still hold if printing puts
		// another texture on the renderer.
		Texture Shirt() => avatar.skeleton!.Child("Dummy_clothup")!.GetBelow<MeshRenderer>()!.Texture!;
		var numbers = EquipManager.Instance.JerseyNumberBaseDataDic.Values.Where(n => n.Rank == 1).Take(2).Select(n => n.NumberId).ToArray();

		avatar.PrintNumber([numbers[0], 0]);
		var first = Shirt().Pixels;
		avatar.PrintNumber([numbers[1], 0]);
		Assert.NotEqual(first, Shirt().Pixels);
		// Printing the first number again must give exactly the first pixels. Any trace of the
		// second number below it would show up as a difference.
		avatar.PrintNumber([numbers[0], 0]);
		Assert.Equal(first, Shirt().Pixels);

		// The mipmaps of the jersey must be updated, too. Otherwise, its number would be invisible from a distance.
		var withFreshMipmaps = first.ToArray();
		// Recalculates the smaller levels in a copy, from the full-size image at its start. If the
		// copy stays equal to the printed pixels, their mipmaps were already up to date.
		Bitmaps.AddMipmaps(withFreshMipmaps, Shirt().Width, Shirt().Height);
		Assert.Equal(withFreshMipmaps, first);
	}

	[Fact]
	public void Player_portraits_are_drawn_in_the_order_in_which_they_were_requested()
	{
		// Wait until the portraits of the league players and the local player have been drawn.
		for (var idleFrames = 0; idleFrames < 30; idleFrames = HeadSculpture.Instance!.IsOver ? idleFrames + 1 : 0)
			scene.Frame();
		List<uint> drawn = [];
		for (uint id = 1; id <= 5; id++)
		{
			// The callback needs its own copy of the id. A for loop has one variable for all its
			// rounds, so a captured id would be read when the portrait is drawn, after the loop
			// has moved on.
			var (requestedId, look) = (id, HeadSculpture.Instance!.GetMyAppearanceData());
			look.UserId = id;
			HeadSculpture.Instance.RequestHeadSculpture(look, _ => drawn.Add(requestedId));
		}
		var sameLook = HeadSculpture.Instance!.GetMyAppearanceData();
		sameLook.UserId = 5;
		// This repeats player 5, so it adds nothing to drawn. Its callback must receive the same
		// texture object that is stored for that player.
		HeadSculpture.Instance.RequestHeadSculpture(sameLook, t => Assert.Same(t, HeadSculpture.Instance.GetHeadSculpture(5)));
		// Two portraits are drawn per frame: players 1 and 2 after the first frame, 1 to 4 after
		// the second, and all five after the third.
		foreach (var count in new[] { 2, 4, 5 })
		{
			scene.Frame();
			Assert.Equal(Enumerable.Range(1, count).Select(i => (uint)i), drawn);
		}
		Assert.True(HeadSculpture.Instance.IsOver);

		// Request as many portraits as a full page needs.
		for (uint id = 6; id <= 40; id++)
		{
			var look = HeadSculpture.Instance.GetMyAppearanceData();
			look.UserId = id;
			HeadSculpture.Instance.RequestHeadSculpture(look, null);
		}
		while (!HeadSculpture.Instance.IsOver)
			scene.Frame();
		// After 40 players, unloading must drop an early portrait such as that of player 5, but
		// keep the latest one.
		HeadSculpture.Instance.CheckUnloadTexture();
		Assert.Null(HeadSculpture.Instance.GetHeadSculpture(5));
		Assert.NotNull(HeadSculpture.Instance.GetHeadSculpture(40));
	}

	/// <summary>The portrait textures of a closed page must not be reused while the chat still shows them.</summary>
	[Fact]
	public void The_portrait_of_a_player_is_not_overwritten_with_the_portrait_of_another_player()
	{
		var shown = DrawPortrait(101);
		HeadSculpture.Instance!.AddCachePlayer(101);
		HeadSculpture.Instance.ClearCache();
		// Compares the objects, not the pixels: shown is still in use, so the next player needs a
		// different texture even after the cache was cleared.
		Assert.NotSame(shown, DrawPortrait(102));

		Texture DrawPortrait(uint player)
		{
			Texture? face = null;
			var look = HeadSculpture.Instance!.GetMyAppearanceData();
			look.UserId = player;
			HeadSculpture.Instance.RequestHeadSculpture(look, drawn => face = drawn);
			// Requests are only worked off while frames run, so the loop advances the scene until
			// the callback has delivered the texture.
			while (face == null)
				scene.Frame();
			return face;
		}
	}

	[Fact]
	public void A_fast_player_model_leaves_fading_afterimages()
	{
		var figure = EntityGenerator.Instance.MyPlayer(true, false, false);
		var trail = ramEffect.Instance;
		trail.OpenTrailEffect(figure);
		scene.Wait(0.5);
		var ghosts = figure.AllBelow<AboutVFXGhostTrail>().ToArray();
		Assert.All(ghosts, g => Assert.Equal(2, g.Count));
		trail.CloseTrailEffect(figure);
		// Closing the trail lets the existing ghosts fade out instead of removing them. After 0.9
		// seconds none may be left.
		scene.Wait(0.9);
		Assert.All(ghosts, g => Assert.Equal(0, g.Count));

		trail.OpenTrailEffect(figure);
		scene.Wait(0.5);
		// Proves that ghosts exist at this moment; otherwise their absence after
		// DestroyTrailEffect would mean nothing. Unlike closing, destroying has to remove them
		// within one frame.
		Assert.Contains(World.All<SkinnedRenderer>(), IsGhost);
		trail.DestroyTrailEffect(figure);
		scene.Frame();
		Assert.DoesNotContain(World.All<SkinnedRenderer>(), IsGhost);

		static bool IsGhost(SkinnedRenderer renderer) => renderer.Node.Name == "Ghost";
	}

	[Fact]
	public void An_opponent_without_shorts_gets_the_default_ones()
	{
		var shirt = EquipManager.Instance.JerseyBaseDataDic.Values.Last(j => j.Part == Part.Jersey);
		var look = new EquipedAppearanceData { Male = true, UserId = 9, JerseyRecords = { new JerseyRecord { JerseyId = shirt.Id } } };

		var figure = EntityGenerator.Instance.OppPlayer(look, false)!;

		Assert.Equal(EquipManager.Instance.GetAppearance(shirt.AppearanceId)!.texture, TextureName(figure, "Dummy_clothup"));
		// The default shorts must be added to the look that was passed in, not only to the model:
		// its records grow from the jersey alone to jersey and shorts.
		Assert.Equal([Part.Jersey, Part.Shorts], look.JerseyRecords.Select(r => EquipManager.Instance.GetJerseyBaseData(r.JerseyId)!.Part));
	}

	[Theory]
	[InlineData(50501u, "mesh_cowboy_hat mesh_hair04_hat")]
	[InlineData(50301u, "mesh_hair01 space_suit_helmet")]
	[InlineData(50201u, "mesh_costume02_head")]
	public void A_costume_hat_can_be_worn_with_a_beard_and_glasses(uint hat, string expectedModels)
	{
		EquipedAppearanceData Look(params uint[] costume) => new()
		{
			Male = true,
			UserId = 9,
			BaseAppearanceDatas = new() { HairDecorate = 20813, EyesDecorate = 21002, Beard = 21204 },
			EquipedCostume = new() { PartIds = { costume } },
		};

		var figure = EntityGenerator.Instance.OppPlayer(Look(hat), false)!;
		// Hats treat the hair differently: the cowboy hat goes with a special hair mesh, the space
		// helmet with mesh_hair01, and the third one replaces the hair. Glasses and beard must
		// stay in all three cases.
		Assert.Equal((expectedModels, "mesh_eyeglass00", "mesh_beard00"),
			(VisibleModels(figure, "Dummy_hair"), VisibleModels(figure, "Dummy_eyeglasses"), VisibleModels(figure, "Dummy_beard")));
		Assert.All(figure.Child("Dummy_hair")!.Children.Where(c => c.Name.StartsWith("mesh_hair")),
			h => Assert.EndsWith("mesh_hair00_red", h.GetBelow<MeshRenderer>()!.Texture!.Name));

		// An empty costume brings back the full hair. The result isn't needed, because the
		// opponent is rebuilt on the figure that the test already holds.
		EntityGenerator.Instance.OppPlayer(Look(), false);
		Assert.Equal("mesh_hair04", VisibleModels(figure, "Dummy_hair"));
	}

	[Fact]
	public void The_tutorial_opponent_stays_female_when_her_gloves_change()
	{
		// Building a male opponent first makes the test meaningful: if his gender were still
		// stored, the glove change would turn the guide male.
		EntityGenerator.Instance.OppPlayer(new() { Male = true, UserId = 9 }, false);
		var guide = EntityGenerator.Instance.GuideOppPlayer();
		var (shirt, shorts) = (VisibleModels(guide, "Dummy_clothup"), VisibleModels(guide, "Dummy_clothdown"));
		EntityGenerator.Instance.OppPlayerGlovesOrBallChanged(EquipManager.Instance.GetDefaultGlovesId());
		Assert.Equal(("mesh_clothupfemale", "mesh_clothdownfemale"), (shirt, shorts));
		Assert.Equal((shirt, shorts), (VisibleModels(guide, "Dummy_clothup"), VisibleModels(guide, "Dummy_clothdown")));
	}

	[Fact]
	public void The_tutorial_opponent_does_not_inherit_the_jersey_effects_of_the_last_opponent()
	{
		const uint Shirt = 60201, Orange = 62407;
		int Sparks(Node? figure) => figure!.FindChildRecursive("numberFXDummy")!.Children.Count;
		// The sparks are counted before the guide is built, because building her must clear them.
		var opponentSparks = Sparks(EntityGenerator.Instance.OppPlayer(
			new() { Male = true, UserId = 9, JerseyRecords = { new JerseyRecord { JerseyId = Shirt, NumberId = Orange } } }, false));
		Assert.Equal((1, 0), (opponentSparks, Sparks(EntityGenerator.Instance.GuideOppPlayer())));
	}

	[Fact]
	public void A_player_model_can_become_transparent_and_opaque_again()
	{
		var figure = EntityGenerator.Instance.MyPlayer(true, true, false);
		float[] Opacities() => [.. figure.AllBelow<SkinnedRenderer>().Select(r => r.Colour.A)];
		var before = Opacities();
		// The value 0.5 comes twice because opacity is relative to the original colours: a second
		// call must give half again, not a quarter. Finally, 1 must restore the values from
		// before.
		foreach (var opacity in new[] { 0.5f, 0.5f, 1 })
		{
			EntityGenerator.Instance.Transparentize(true, opacity);
			Assert.Equal(before.Select(a => a * opacity), Opacities());
		}
	}

	[Fact]
	public void The_hands_of_a_player_do_not_pass_through_their_helmet()
	{
		const float HelmetRadius = 0.24f;
		var avatar = new BuildAvatarCharacter("CharacterCustomization/Player/Prefab/player", "Bip01");
		avatar.Build([new(Part.HairDecorate, "space_suit_helmet", "space_suit")], null, true, false);
		var figure = avatar.skeleton!;
		var head = figure.FindChildRecursive("Bip01 Head")!;
		// Stores the helmet's centre relative to the head bone while the figure is still in its
		// initial pose, so that HandDistance can follow it through the animation.
		var localCentre = head.ToLocal(new(0, 1.66f, 0));
		var animator = figure.Get<Animator>()!;
		animator.Play("player_round_lose01");
		animator.Update(1.4f);
		// Update has only applied the clip, so a hand is still inside the helmet here. The frames
		// of the following Wait have to push it out. The check of before ensures that this moment
		// of the clip really needs the correction.
		var before = HandDistance();
		scene.Wait(0.1);
		Assert.True(before < HelmetRadius && HandDistance() > HelmetRadius, $"from {before} to {HandDistance()} m");

		float HandDistance()
		{
			var centre = Vector3.Transform(localCentre, head.Matrix);
			return new[] { "Bip01 L Hand", "Bip01 R Hand" }.Min(hand => Vector3.Distance(figure.FindChildRecursive(hand)!.Position, centre));
		}
	}

	[Fact]
	public void A_ponytail_hangs_down_even_if_the_player_lies_on_their_side()
	{
		var avatar = new BuildAvatarCharacter("CharacterCustomization/Player/Prefab/player", "Bip01");
		avatar.Build([new(Part.HairDecorate, "mesh_hair05", "mesh_hair00_black")], null, false, false);
		var figure = avatar.skeleton!;
		var hair = figure.FindChildRecursive("mesh_hair05")!;
		var (renderer, anchor) = (hair.GetBelow<SkinnedRenderer>()!, hair.Get<SwingingHair>()!.AttachmentPoint);
		float PonytailDrop()
		{
			// Gives the swinging hair time to come to rest before it is measured.
			scene.Wait(2);
			var bones = new Matrix4x4[renderer.InverseBind.Length];
			renderer.CalculateBoneMatrices(bones);
			var bone = bones[Array.IndexOf(renderer.BoneNames, "Bip01 HeadNub")];
			// Measures how much lower a point 0.3 m below the attachment ends up in the world.
			// Hair that hangs straight down gives 0.3, and hair that turned stiffly with a body
			// lying on its side would give about 0.
			return Vector3.Transform(anchor, bone).Y - Vector3.Transform(anchor - new Vector3(0, 0.3f, 0), bone).Y;
		}

		Assert.InRange(PonytailDrop(), 0.25f, 0.3f);
		figure.Rotation = Rotations.Around(Vector3.UnitZ, 90);
		Assert.InRange(PonytailDrop(), 0.1f, 0.3f);
	}

	static string Effects(Node figure) =>
		string.Join(' ', figure.AllBelow<Particles>().Where(p => p.Node.ActiveInTree).Select(p => p.Node.Name).Order());

	[Fact]
	public void A_complete_costume_shows_its_special_effect()
	{
		var me = Node.Create("Me").Add<Player>();
		me.PlayerType = Etype.MyPlayer;
		EntityManager.Instance.RegisterEntity(me);
		var figure = EntityGenerator.Instance.MyPlayer(true, true, false);
		Appearance helmet = new(Part.HairDecorate, "mesh_costume01_head", "special01"), armour = new(Part.Jersey, "mesh_clothup_knight", "special01");
		var proxy = Node.Create("WornThings").Add<VC_PartProxy>();

		EntityGenerator.Instance.MyPlayerChanged(armour);
		proxy.OnOpen([]);
		Assert.Equal("Knight_Cloth", Effects(figure));
		EntityGenerator.Instance.MyPlayerChanged(helmet);
		proxy.OnOpen([]);
		// Each knight part brings its own effect, and Knight_Ground only appears once helmet and
		// armour are worn together.
		Assert.Equal("Knight_Cloth Knight_Ground Knight_Hat", Effects(figure));

		// The opponent has no helmet. The local player's helmet must not complete the opponent's costume.
		EntityGenerator.Instance.OppPlayerChanged([armour]);
		proxy.OnOpen([]);
		Assert.Equal("Knight_Cloth", Effects(EntityGenerator.Instance.OppPlayer(null, false)!));
		Assert.Equal("Knight_Cloth Knight_Ground Knight_Hat", Effects(figure));

		EntityGenerator.Instance.MyPlayerChanged(new Appearance(Part.HairDecorate, "mesh_costume02_head", "special02"));
		EntityGenerator.Instance.MyPlayerChanged(new Appearance(Part.Jersey, "", "cloth01"));
		Assert.Equal("", Effects(figure));
		foreach (var isKeeper in new[] { true, false })
		{
			me.SetKeeper(isKeeper);
			// The new headgear shows its effect on a goal, but only if the player isn't the
			// keeper. The keeper is tested first, since an effect from the shooter's round could
			// still be visible.
			proxy.ReciveMessage(new BallGoalMsg());
			Assert.Equal(isKeeper ? "" : "VFX_tiger2021", Effects(figure));
		}
	}

	[Fact]
	public void Clothes_and_balls_with_special_effects_display_them()
	{
		foreach (var model in File.ReadLines(Path.Combine(Assets.Root, "DataDesign/PartScripts.csv")).Skip(1).Select(l => l.Split(',')[0]))
		{
			var avatar = new BuildAvatarCharacter("CharacterCustomization/Player/Prefab/player", "Bip01");
			var node = avatar.skeleton!;
			// The first column names either the model of a garment or, if no appearance has that
			// model, the texture of a ball. Each kind is built in its own way.
			if (EquipManager.Instance.GetAppearanceByModel(model) is { } garment)
				avatar.ReplacePart(garment);
			else
				(node = EntityGenerator.Instance.BuildBall(new Appearance(Part.Ball, "ball00", model))).Get<PartBase>()!.OnInit();
			// This headgear is exempt because its effect waits for a goal, so nothing is visible
			// right after building it.
			if (model != "mesh_costume02_head")
				Assert.True(Effects(node).Length > 0, model);
		}
		Nothing.In(scene.Errors);
	}

	[Fact]
	public void A_failed_call_in_a_Lua_script_is_logged_and_returns_nil()
	{
		var lua = new LuaEnv();
		lua.Register("broken", static _ => throw new InvalidOperationException("out of order"));
		// The exception from C# must not escape from DoString. The script carries on with nil,
		// which tostring turns into the text that is checked below.
		lua.DoString("gave = tostring(broken(1))", "test");
		using var global = lua.Global;
		Assert.Equal("nil", global["gave"]);
		Assert.Contains(scene.Errors, e => e.Contains("out of order"));
	}

	[Fact]
	public void Downloaded_scripts_for_clothing_effects_are_not_run()
	{
		var folder = Directory.CreateTempSubdirectory("penalty-scripts-").FullName;
		Directory.CreateDirectory(Path.Combine(folder, "Lua/Part"));
		// Awake raises an error on purpose: if the script ran, its message would appear in the
		// scene's errors.
		File.WriteAllText(Path.Combine(folder, "Lua/Part/foreign.lua"), "function Awake() error('it ran') end");
		Assets.AddDownloaded(folder);
		Node.Create("Hat").Add(new PartBase { filePath = "foreign" });
		Assert.DoesNotContain(scene.Errors, e => e.Contains("it ran"));
		Directory.Delete(folder, recursive: true);
	}
}
