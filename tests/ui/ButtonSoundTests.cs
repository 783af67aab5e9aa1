using System.Xml.Linq;

namespace Tests;

public class ButtonSoundTests
{
	/// <summary>Clickable areas without a sound: some fill the screen, and others trigger an action that has its own sound.</summary>
	static readonly HashSet<string> silentButtons =
	[
		"LeftArrow", "RightArrow", "Area", "FullScreenButton", "RoundResultView", "NewRes", "CombineNumberResultWindow", "EquipUpgradeWindow",
		"UIWindowEmptyBlock", "Win_Tip", "CloseBtn2", "BGButton", "MaskImage", "Gem",
		// Opens a page whose first tab plays a sound.
		"ActivitiesButton",
	];

	[Fact]
	public void Every_button_has_a_sound()
	{
		var styles = Xml("styles").Root!.Elements().ToDictionary(static e => e.Name.LocalName, static e => e);
		var silent = Directory.GetFiles(Folder, "*.xml", SearchOption.AllDirectories).Where(static f => !f.EndsWith("styles.xml"))
			.SelectMany(static file => XDocument.Load(file).Descendants().Where(IsKey)
				.Select(key => (File: Path.GetFileNameWithoutExtension(file), Key: key)))
			.Where(found => !Sounds(found.Key) && !silentButtons.Contains((string?)found.Key.Attribute("name") ?? found.File))
			.Select(static found => $"{found.File} {found.Key.Attribute("name")?.Value}");
		Nothing.In(silent);

		bool Sounds(XElement part) => With(part).Contains("ButtonSounds")
			|| part.Attribute("style")?.Value is { } style && styles.TryGetValue(style, out var look) && Sounds(look);
	}

	static string Folder => Path.Combine(ServerUnderTest.ContentFolder, "UIPrefab");

	static XDocument Xml(string name) => XDocument.Load(Path.Combine(Folder, name + ".xml"));

	static string[] With(XElement part) => part.Attribute("with")?.Value.Split(' ') ?? [];

	static bool IsKey(XElement part) => part.Name.LocalName is "Button" or "Toggle" || With(part).Intersect(["Button", "Toggle"]).Any();
}
