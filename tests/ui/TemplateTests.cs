using System.Xml.Linq;
using Engine;
using ZT4.Client;

namespace Tests;

public class TemplateTests
{
	/// <summary>Fails if a template refers to a style, image, component, attribute or node that doesn't exist.</summary>
	[Fact]
	public void Every_template_loads_without_warnings()
	{
		using var screens = new ScreensUnderTest();
		screens.Log.Clear();
		List<string> warnings = [];
		var root = Path.Combine(ServerUnderTest.ContentFolder, "UIPrefab");
		foreach (var file in Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
		{
			var path = Path.GetRelativePath(root, file)[..^4];
			if (path == "styles")
				continue;
			var node = Assets.Load<Node>("UIPrefab/" + path)!.Copy(Canvas.Main!.Node);
			Canvas.Main.Paint();
			node.Destroy();
			warnings.AddRange(screens.Log.Where(l => !l.StartsWith("info")).Select(l => $"{path}: {l.Split('\n')[0]}"));
			screens.Log.Clear();
		}
		Assert.True(warnings.Count == 0, string.Join('\n', warnings));
	}

	/// <summary>Fails if a label in a template is too long in any language. In this case, shorten its translation.</summary>
	[Fact]
	public void Labels_fit_their_space_in_every_language()
	{
		// Lines smaller than MinLineHeight (in canvas units) would be unreadable in a window of 1280 × 720 pixels. A text may be higher
		// than its space, because most characters don't use the full height of their line.
		const float Tolerance = 3, MinLineHeight = 22, MaxHeightRatio = 1.35f;
		using var screens = new ScreensUnderTest();
		var root = Path.Combine(ServerUnderTest.ContentFolder, "UIPrefab");
		var labels = (from file in Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
					  let path = Path.GetRelativePath(root, file)[..^4]
					  where path != "styles"
					  from label in Assets.Load<Node>("UIPrefab/" + path)!.Copy(Canvas.Main!.Node).AllBelow<Text>()
					  where label is { Id: not null, Value: "" } && label.Node.Rect!.Width > 0 && label.Get<ContentFitter>() == null
					  select (Path: path, Label: label)).ToList();
		List<string> faults = [];
		for (var language = 0; language < TextManager.Instance.GetLangTypes().Count; language++)
		{
			TextManager.Instance.currentLangType = language;
			foreach (var (path, label) in labels)
			{
				var lines = label.AreasOf(0, label.DisplayedText.Length);
				var (space, width, height) = (label.Node.Rect!.Size, lines.Max(static l => l.Max.X - l.Min.X),
					lines.Max(static l => l.Max.Y) - lines.Min(static l => l.Min.Y));
				if (width > space.X + Tolerance || height > space.Y * MaxHeightRatio || height / lines.Count < MinLineHeight)
					faults.Add($"{path}: {label.Node.Name}: {label.DisplayedText}");
			}
		}
		Assert.True(labels.Count > 200, $"only {labels.Count} labels");
		Assert.True(faults.Count == 0, string.Join('\n', faults));
	}

	[Fact]
	public void UI_styles_can_be_loaded_from_several_threads()
	{
		using var screens = new ScreensUnderTest();
		for (var i = 0; i < 200; i++)
		{
			Assets.Unload<XElement>("UIPrefab/styles");
			Assets.Load<XElement>("UIPrefab/styles");
			Parallel.For(0, 4, static _ => Assert.NotNull(Template.Parse("<Button style=\"gold-l\"/>").Get<Image>()!.Sprite));
		}
	}
}
