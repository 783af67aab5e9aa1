/*
 * Reads the UI templates as XML and reports clickable elements that have no sound, neither
 * directly nor through a style. An element is clickable because of its tag or its "with" list, and
 * the names in silentButtons are excused.
 */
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
		var styles = LoadTemplate("styles").Root!.Elements().ToDictionary(static e => e.Name.LocalName, static e => e);
		// A button without a name is looked up in silentButtons by its file name, so the name of a
		// whole window can be listed there.
		var buttonsWithoutSound = Directory.GetFiles(Folder, "*.xml", SearchOption.AllDirectories)
			.Where(static f => !f.EndsWith("styles.xml"))
			.SelectMany(static file => XDocument.Load(file).Descendants().Where(IsButton)
				.Select(button => (File: Path.GetFileNameWithoutExtension(file), Button: button)))
			.Where(found => !HasSound(found.Button) && !silentButtons.Contains((string?)found.Button.Attribute("name") ?? found.File))
			.Select(static found => $"{found.File} {found.Button.Attribute("name")?.Value}");
		Nothing.In(buttonsWithoutSound);

		// A style can refer to another style, so the search follows the chain until it meets
		// ButtonSounds, or an element with no known style.
		bool HasSound(XElement part) => ComponentNames(part).Contains("ButtonSounds")
			|| part.Attribute("style")?.Value is { } style && styles.TryGetValue(style, out var styleElement) && HasSound(styleElement);
	}

	static string Folder => Path.Combine(ServerUnderTest.ContentFolder, "UIPrefab");

	static XDocument LoadTemplate(string name) => XDocument.Load(Path.Combine(Folder, name + ".xml"));

	static string[] ComponentNames(XElement part) => part.Attribute("with")?.Value.Split(' ') ?? [];

	static bool IsButton(XElement part) =>
		part.Name.LocalName is "Button" or "Toggle" || ComponentNames(part).Intersect(["Button", "Toggle"]).Any();
}
