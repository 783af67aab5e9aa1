using System.Xml.Linq;
using Engine;

namespace Tests;

public class StyleTests
{
	/// <summary>Texts with at least this font size are decorative, so their sizes aren't checked.</summary>
	const float MinDecorativeSize = 60;

	/// <summary>
	/// Fails if a template contains a colour or font size, such as colour="#FFF7E8" or fontSize="27", instead of the name of a style.
	/// </summary>
	[Fact]
	public void Changing_a_style_changes_every_template_that_uses_it()
	{
		var root = Path.Combine(ServerUnderTest.ContentFolder, "UIPrefab");
		var styles = XElement.Load(Path.Combine(root, "styles.xml"));
		foreach (var token in styles.Element("Tokens")!.Elements().Attributes())
			token.Value = token.Value[0] == '#' ? "#FF00FF" : char.IsDigit(token.Value[0]) ? "7" : "Font/NotoSansThai-Bold";
		string[] replaced = ["window", "panel-night", "panel-deep", "well", "row-plain"];
		foreach (var piece in replaced)
			styles.Element(piece)!.SetAttributeValue("sprite", "UI/kit/paper");
		using var screens = new ScreensUnderTest(("UIPrefab/styles", styles.ToString()));

		List<string> unstyledParts = [];
		var textCount = 0;
		foreach (var file in Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories)
			.Where(file => Path.GetFileName(file) != "styles.xml"))
		{
			var path = Path.GetRelativePath(root, file)[..^4];
			var template = Assets.Load<Node>("UIPrefab/" + path)!;
			foreach (var text in template.AllBelow<Text>())
			{
				textCount++;
				// White is allowed, because a text effect may provide the colour.
				Check(text, text.Colour.WithAlpha(1) == new Colour(1, 0, 1) || text.Colour.WithAlpha(1) == Colour.White || text.Alpha == 0,
					"colour");
				Check(text, text.Outline.A == 0 || text.Outline.WithAlpha(1) == new Colour(1, 0, 1), "outline");
				Check(text, text.Font.Contains("Thai"), "font");
				Check(text, text.FontSize is 7 or >= MinDecorativeSize, "size");
			}
			foreach (var image in template.AllBelow<Image>())
				Check(image, !replaced.Any(piece => image.Sprite?.Name == "UI/kit/" + piece), "piece");

			void Check(Component part, bool usesStyle, string property)
			{
				if (!usesStyle)
					unstyledParts.Add($"{path}: {property} of {part.Node.Name}");
			}
		}
		Assert.True(textCount > 500);
		Assert.True(unstyledParts.Count == 0, string.Join('\n', unstyledParts));
	}
}
