using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A text that can contain images and links. &lt;quad name=… size=… color=… /&gt; shows an image, and &lt;a href=…&gt;text&lt;/a&gt; is a
/// link.
/// </summary>
public sealed partial class LinkImageText : Text, IPointerClick
{
	const char Gap = '\uFFFC';

	sealed record HrefInfo(string Name, int Start, int Length);

	[GeneratedRegex(@"<quad name=(.+?) size=(\d*\.?\d+%?) color=(.+?) />|<a href=([^>\n\s]+)>(.*?)(</a>)", RegexOptions.Singleline)]
	private static partial Regex TagPattern();

	[GeneratedRegex("</?color[^>]*>")]
	private static partial Regex ColourTagPattern();

	readonly List<HrefInfo> links = [];
	readonly List<(int Place, string Sprite, float Size, Colour Colour)> pictures = [];
	readonly List<Image> images = [];
	string? read;
	string plain = "";
	Vector2 placedIn;

	/// <summary>
	/// The function that loads the images in texts, for example from a cache. If it's null, the images are loaded as normal assets.
	/// </summary>
	public static Func<string, Sprite?>? funLoadSprite { get; set; }

	/// <summary>Called when the player clicks on a link in the text.</summary>
	public event Action<string>? onHrefClick;

	public static string AssembImage(string path, float size, string color) =>
		$"<quad name={path} size={size.ToString(CultureInfo.InvariantCulture)} color={color} />";

	protected override string Written
	{
		get
		{
			if (!RichText)
				return Shown;
			if (read != Shown)
				Parse(Shown);
			return plain;
		}
	}

	protected override IReadOnlyList<float> Gaps => [.. pictures.Select(p => p.Size)];

	void Parse(string text)
	{
		read = text;
		placedIn = new(float.NaN);
		links.Clear();
		pictures.Clear();
		plain = TagPattern().Replace(text, match =>
		{
			// Find the position of the image or link in the displayed text, which doesn't contain the tags in front of it.
			var before = TagPattern().Replace(text[..match.Index], static m => m.Groups[4].Success ? m.Groups[5].Value : Gap.ToString());
			var place = ColourTagPattern().Replace(before, "").Length;
			if (!match.Groups[4].Success)
			{
				var size = float.Parse(match.Groups[2].Value.TrimEnd('%'), CultureInfo.InvariantCulture);
				pictures.Add((place, match.Groups[1].Value, size, match.Groups[3].Value == "black" ? Colour.Black : Colour.White));
				return Gap.ToString();
			}
			links.Add(new(match.Groups[4].Value, place, ColourTagPattern().Replace(match.Groups[5].Value, "").Length));
			return match.Groups[5].Value;
		});
		// Texts ignore clicks by default, but this one must react to them if it contains links.
		RaycastTarget |= links.Count > 0;
	}

	protected override void OnLateUpdate()
	{
		_ = Written;
		if (placedIn == Node.Rect!.Size)
			return;
		placedIn = Node.Rect.Size;
		if (images.Count == 0)
			images.AddRange(Node.Children.Select(c => c.Get<Image>()).OfType<Image>());
		while (images.Count < pictures.Count)
			images.Add(Node.Create("Image", Node).Add<Image>());
		for (var i = 0; i < images.Count; i++)
		{
			images[i].Node.Active = i < pictures.Count;
			if (i < pictures.Count)
				Place(images[i], pictures[i]);
		}
	}

	void Place(Image image, (int Place, string Sprite, float Size, Colour Colour) picture)
	{
		if (image.Sprite?.Name != picture.Sprite)
			image.Sprite = funLoadSprite != null ? funLoadSprite(picture.Sprite) : Assets.Load<Sprite>(picture.Sprite);
		image.Colour = picture.Colour;
		image.Node.Rect!.Size = new(picture.Size);
		if (AreasOf(picture.Place, 1) is [var (low, high), ..])
			image.Node.LocalPosition = new((low + high) / 2, 0);
	}

	public void PointerClick(PointerEvent e)
	{
		if (Canvas.Main is not { } canvas || Node.ToLocal(canvas.ScreenToWorld(e.Position)) is var at && links.Count == 0)
			return;
		foreach (var link in links.ToArray())
			foreach (var (low, high) in AreasOf(link.Start, link.Length))
				if (at.X >= low.X && at.X <= high.X && at.Y >= low.Y && at.Y <= high.Y)
				{
					onHrefClick?.Invoke(link.Name);
					return;
				}
	}
}
