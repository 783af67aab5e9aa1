using System.Xml.Linq;
using Engine;

namespace Tests;

public class TemplateTests
{
	/// <summary>Every look, sprite, component, attribute and link that a template names must be there.</summary>
	[Fact]
	public void Every_template_stands_without_a_complaint()
	{
		using var screens = new ScreensUnderTest();
		screens.Log.Clear();
		List<string> complaints = [];
		var root = Path.Combine(ServerUnderTest.ContentFolder, "UIPrefab");
		foreach (var file in Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
		{
			var path = Path.GetRelativePath(root, file)[..^4];
			if (path == "styles")
				continue;
			var node = Assets.Load<Node>("UIPrefab/" + path)!.Copy(Canvas.Main!.Node);
			Canvas.Main.Paint();
			node.Destroy();
			complaints.AddRange(screens.Log.Where(l => !l.StartsWith("info")).Select(l => $"{path}: {l.Split('\n')[0]}"));
			screens.Log.Clear();
		}
		Assert.True(complaints.Count == 0, string.Join('\n', complaints));
	}

	[Fact]
	public void Looks_that_build_on_others_are_whole_for_all_who_ask_at_once()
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
