using System.Xml.Linq;

namespace Engine;

/// <summary>Defines the widget types that templates can use as elements.</summary>
static class Widgets
{
	public static void Register()
	{
		foreach (var key in new[] { "Button", "Toggle", "Dropdown" })
			Template.AddKind(key, (node, element) =>
			{
				node.GetOrAdd<Image>().RaycastTarget = true;
				Label(node, element);
			});
		// An invisible rectangle that receives pointer events.
		Template.AddKind("Area", (node, _) =>
		{
			var image = node.GetOrAdd<Image>();
			(image.RaycastTarget, image.Solid, image.Colour) = (true, true, Colour.Clear);
		});
		Template.AddKind("ScrollRect", (node, _) =>
		{
			var image = node.GetOrAdd<Image>();
			(image.RaycastTarget, image.Solid, image.Colour) = (true, true, Colour.Clear);
			node.GetOrAdd<Mask>();
		});
		foreach (var control in new[] { "InputField", "UIInputField", "Slider", "Scrollbar" })
			Template.AddKind(control, (node, _) => node.GetOrAdd<Image>().RaycastTarget = true);
		Template.AddKind("Column", (node, _) => node.Add(new LinearLayout()));
		Template.AddKind("Row", (node, _) => node.Add(new LinearLayout { Horizontal = true }));
		Template.AddKind("Grid", (node, _) => node.GetOrAdd<GridLayout>());
		Template.AddKind("Object", (_, _) => { });
		Template.AddKind("Node", (_, _) => { });
	}

	/// <summary>
	/// Adds a label and an icon to a button, toggle or dropdown. The label is defined by the attributes label or labelId, labelStyle,
	/// labelColour, labelMargin and fontSize. The icon is defined by icon, iconSize, iconColour, iconAnchor and iconAt.
	/// </summary>
	static void Label(Node node, XElement element)
	{
		if (element.Attribute("label") != null || element.Attribute("labelId") != null)
			element.AddFirst(new XElement("Text", new XAttribute("name", "Text"),
				new XAttribute("margin", (string?)element.Attribute("labelMargin") ?? "30 30 12 18"),
				Moved("label", "value"), Moved("labelId", "id"), Moved("fontSize", "fontSize"), Moved("labelColour", "colour"),
				Moved("labelStyle", "style") ?? new XAttribute("font", "$font-title")));
		if (element.Attribute("icon") != null)
			element.AddFirst(new XElement("Image", new XAttribute("name", "Icon"),
				new XAttribute("at", (string?)element.Attribute("iconAt") ?? "0 4"), new XAttribute("preserveAspect", "true"),
				Moved("iconAnchor", "anchor"), Moved("icon", "sprite"), Moved("iconSize", "size"), Moved("iconColour", "colour")));
		foreach (var name in new[] { "label", "labelId", "fontSize", "labelColour", "labelStyle", "labelMargin", "icon", "iconSize",
			"iconColour", "iconAnchor", "iconAt" })
			element.Attribute(name)?.Remove();

		XAttribute? Moved(string from, string to) => (string?)element.Attribute(from) is { } value ? new(to, value) : null;
	}
}
