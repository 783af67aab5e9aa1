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
	readonly List<(int CharacterIndex, string Sprite, float Size, Colour Colour)> imageInfos = [];
	readonly List<Image> images = [];
	string? parsedText;
	string plainText = "";
	Vector2 placedSize;

	/// <summary>
	/// The function that loads the images in texts, for example from a cache. If it's null, the images are loaded as normal assets.
	/// </summary>
	public static Func<string, Sprite?>? funLoadSprite { get; set; }

	/// <summary>Called when the player clicks on a link in the text.</summary>
	public event Action<string>? onHrefClick;

	public static string AssembImage(string path, float size, string color) =>
		$"<quad name={path} size={size.ToString(CultureInfo.InvariantCulture)} color={color} />";

	protected override string LayoutText
	{
		get
		{
			if (!RichText)
				return DisplayedText;
			if (parsedText != DisplayedText)
				Parse(DisplayedText);
			return plainText;
		}
	}

	protected override IReadOnlyList<float> Gaps => [.. imageInfos.Select(p => p.Size)];

	void Parse(string text)
	{
		parsedText = text;
		placedSize = new(float.NaN);
		links.Clear();
		imageInfos.Clear();
		plainText = TagPattern().Replace(text, match =>
		{
			// Find the position of the image or link in the displayed text, which doesn't contain the tags in front of it.
			var textBefore = TagPattern().Replace(text[..match.Index],
				static m => m.Groups[4].Success ? m.Groups[5].Value : Gap.ToString());
			var position = ColourTagPattern().Replace(textBefore, "").Length;
			if (!match.Groups[4].Success)
			{
				var size = float.Parse(match.Groups[2].Value.TrimEnd('%'), CultureInfo.InvariantCulture);
				imageInfos.Add((position, match.Groups[1].Value, size, match.Groups[3].Value == "black" ? Colour.Black : Colour.White));
				return Gap.ToString();
			}
			links.Add(new(match.Groups[4].Value, position, ColourTagPattern().Replace(match.Groups[5].Value, "").Length));
			return match.Groups[5].Value;
		});
		// Texts ignore clicks by default, but this one must react to them if it contains links.
		RaycastTarget |= links.Count > 0;
	}

	protected override void OnLateUpdate()
	{
		_ = LayoutText;
		if (placedSize == Node.Rect!.Size)
			return;
		placedSize = Node.Rect.Size;
		if (images.Count == 0)
			images.AddRange(Node.Children.Select(c => c.Get<Image>()).OfType<Image>());
		while (images.Count < imageInfos.Count)
			images.Add(Node.Create("Image", Node).Add<Image>());
		for (var i = 0; i < images.Count; i++)
		{
			images[i].Node.Active = i < imageInfos.Count;
			if (i < imageInfos.Count)
				PlaceImage(images[i], imageInfos[i]);
		}
	}

	void PlaceImage(Image image, (int CharacterIndex, string Sprite, float Size, Colour Colour) imageInfo)
	{
		if (image.Sprite?.Name != imageInfo.Sprite)
			image.Sprite = funLoadSprite != null ? funLoadSprite(imageInfo.Sprite) : Assets.Load<Sprite>(imageInfo.Sprite);
		image.Colour = imageInfo.Colour;
		image.Node.Rect!.Size = new(imageInfo.Size);
		if (AreasOf(imageInfo.CharacterIndex, 1) is [var (low, high), ..])
			image.Node.LocalPosition = new((low + high) / 2, 0);
	}

	public void PointerClick(PointerEvent e)
	{
		if (Canvas.Main is not { } canvas || Node.ToLocal(canvas.ScreenToWorld(e.Position)) is var point && links.Count == 0)
			return;
		foreach (var link in links.ToArray())
			foreach (var (low, high) in AreasOf(link.Start, link.Length))
				if (point.X >= low.X && point.X <= high.X && point.Y >= low.Y && point.Y <= high.Y)
				{
					onHrefClick?.Invoke(link.Name);
					return;
				}
	}
}
