/*
 * Checks what the game does when an asset is missing or damaged: it shows a placeholder, logs one
 * message per asset, or stays silent where the asset is optional. The tests read these messages
 * from screens.Log, which the constructor empties so that messages from starting the screens don't
 * count.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public sealed class MissingAssetTests : IDisposable
{
	readonly ScreensUnderTest screens = new();

	public MissingAssetTests() => screens.Log.Clear();

	public void Dispose() => screens.Dispose();

	[Fact]
	public void A_missing_image_is_logged_once_and_shown_as_a_placeholder()
	{
		var image = Template.Parse("""<Image size="90 90" sprite="UI/kit/nothing"/>""").Copy(Canvas.Main!.Node);
		// The image above already asked for this sprite. This second request must return the
		// placeholder without another line in the log.
		Assert.Same(MissingAssets.Sprite, ResourceManager.Instance.Load<Sprite>("UI/kit/nothing"));
		Assert.Contains(Canvas.Main.Paint(), static quad => quad.Texture == MissingAssets.Texture);
		Assert.Same(MissingAssets.Texture, Assets.Load<Texture>("Flags/nothing"));
		Assert.Equal(["warn: No Sprite \"UI/kit/nothing\"", "warn: No Texture \"Flags/nothing\""], screens.Log);
		image.Destroy();
	}

	[Fact]
	public void Assets_can_be_loaded_while_changed_files_are_being_reloaded()
	{
		const string AssetName = "UI/Common/coin";
		// The reader checks an existing asset in a tight loop while this thread reloads. A miss
		// would mean that a reload makes assets vanish for a moment. The flag is volatile so that
		// the reader sees it change, and the counters are read only after Join.
		var (checkCount, missCount, isReloading) = (0, 0, true);
		Thread reader = new(() =>
		{
			for (; Volatile.Read(ref isReloading); checkCount++)
				missCount += Assets.Exists(AssetName) ? 0 : 1;
		});
		reader.Start();
		for (var i = 0; i < 50; i++)
			Assets.Reload([]);
		Volatile.Write(ref isReloading, false);
		reader.Join();
		// Guards against a reader that hardly ran, with which zero misses would prove little.
		Assert.True(checkCount > 50);
		Assert.Equal(0, missCount);
	}

	[Fact]
	public void A_missing_sound_or_animation_is_logged_once()
	{
		var animator = Node.Create("Figure").Add<Animator>();
		animator.Folder = "CharacterCustomization/Player/Anims";
		// Two rounds with two missing assets must give 2 messages, not 4.
		for (var i = 0; i < 2; i++)
		{
			Audio.Play("Audio/nothing");
			animator.Play("nothing");
			animator.Update(0.1f);
		}
		Assert.Equal(2, screens.Log.Count);
	}

	[Fact]
	public void A_missing_optional_asset_is_not_logged()
	{
		Assert.Null(SpritePool.Instance.GetSprite("UI/Emoji/nothing"));
		Assert.Null(ResourceManager.Instance.Load<SpriteReferences>("UI/Country")!.GetSprite("Atlantis"));
		Assert.Null(Assets.Load<Texture>("Flags/"));
		Assert.Null(Bitmaps.Decode([]));
		// The callback must not be called at all, not even with null.
		SpritePool.Instance.SetHeadIcon(static _ => Assert.Fail("The callback was called for a missing profile picture"), "avatar_nothing");
		Assert.Equal("UI/CostumeIcon/icon_default", ResourceManager.Instance.Load<Sprite>("UI/CostumeIcon/nothing")!.Name);
		Nothing.In(screens.Log);
	}

	[Fact]
	public void An_image_file_that_is_damaged_during_the_game_is_replaced_by_a_placeholder()
	{
		using ContentCopy content = new("FlowLight.png");
		Assets.AddDownloaded(content.Folder);
		var texture = Assets.Load<Texture>("FlowLight")!;
		// The file is damaged after the texture was loaded but before the test first reads its
		// pixels. These must then start with the placeholder's first pixel.
		content.Write("FlowLight.png", "gone");
		Assert.Equal(MissingAssets.Texture.PixelSpan[..4], texture.PixelSpan[..4]);
		Assert.Single(screens.Log);
	}
}
