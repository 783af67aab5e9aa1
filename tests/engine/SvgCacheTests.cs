/*
 * Checks that a cache of parsed SVG drawings is used only while it fits both the drawing and the
 * expected format. The tests fill a cache by rendering a small drawing, save it, open it again and
 * compare the pixels with the first rendering. The cache and the asset folder are static state, so
 * Dispose points both elsewhere before it deletes the temporary folder.
 */
using Engine;

namespace Tests;

public sealed class SvgCacheTests : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-drawings-").FullName;

	string CachePath => Path.Combine(folder, "kept", "drawings");

	public void Dispose()
	{
		SvgCache.Open(Path.Combine(folder, "none"));
		Assets.Open(ServerUnderTest.ContentFolder);
		Directory.Delete(folder, recursive: true);
	}

	[Fact]
	public void A_changed_SVG_file_is_parsed_again_despite_the_cache()
	{
		Assert.False(SvgCache.Open(CachePath));
		var redPixels = RenderSvg("#f00");
		SvgCache.Save();

		Assert.True(SvgCache.Open(CachePath));
		Assert.Equal(redPixels, RenderSvg("#f00"));
		// The last four bytes are one pixel, which must be opaque blue. A stale cache entry would
		// give red here.
		Assert.Equal([0, 0, 255, 255], RenderSvg("#00f")[^4..]);
	}

	[Fact]
	public void An_SVG_file_in_the_shipped_cache_is_not_parsed_again()
	{
		SvgCache.Open(CachePath);
		var redPixels = RenderSvg("#f00");
		SvgCache.Save();

		var ownCache = Path.Combine(folder, "own");
		Assert.True(SvgCache.Open(ownCache, shippedCache: CachePath));
		Assert.Equal(redPixels, RenderSvg("#f00"));
		SvgCache.Save();
		// Nothing new was parsed, so no file of its own is written.
		Assert.False(File.Exists(ownCache));
	}

	[Theory]
	[InlineData(0.5, false)]
	[InlineData(1, true)]
	public void A_damaged_or_outdated_SVG_cache_is_ignored(double remainingShare, bool hasOtherVersion)
	{
		SvgCache.Open(CachePath);
		var redPixels = RenderSvg("#f00");
		SvgCache.Save();
		var bytes = File.ReadAllBytes(CachePath);
		if (hasOtherVersion)
			bytes[0]++;
		// A share of 0.5 cuts the file in half. A share of 1 keeps its length, so only the changed
		// first byte can cause the rejection.
		File.WriteAllBytes(CachePath, bytes[..(int)(bytes.Length * remainingShare)]);

		Assert.False(SvgCache.Open(CachePath));
		Assert.Equal(redPixels, RenderSvg("#f00"));
	}

	byte[] RenderSvg(string colour)
	{
		File.WriteAllText(Path.Combine(folder, "sign.svg"), $"""
			<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8" viewBox="0 0 8 8">
				<linearGradient id="a"><stop offset="0" stop-color="#fff"/><stop offset="1" stop-color="{colour}"/></linearGradient>
				<path d="M0 0L8 0Q8 4 0 4Z" fill="url(#a)"/><rect y="4" width="8" height="4" fill="{colour}"/>
			</svg>
			""");
		Assets.Open(folder);
		return Assets.Load<Sprite>("sign")!.GetTexture(8, 8).Pixels;
	}
}
