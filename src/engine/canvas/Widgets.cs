using System.Xml.Linq;

namespace Engine;

/// <summary>Defines the widget types that templates can use as elements.</summary>
static class Widgets
{
	public static void Register()
	{
		foreach (var widget in new[] { "Button", "Toggle", "Dropdown" })
			Template.AddWidget(widget, (node, element) =>
			{
				node.GetOrAdd<Image>().RaycastTarget = true;
				AddLabelAndIcon(node, element);
			});
		// An invisible rectangle that receives pointer events.
		Template.AddWidget("Area", (node, _) =>
		{
			var image = node.GetOrAdd<Image>();
			(image.RaycastTarget, image.Solid, image.Colour) = (true, true, Colour.Clear);
		});
		Template.AddWidget("ScrollRect", (node, _) =>
		{
			var image = node.GetOrAdd<Image>();
			(image.RaycastTarget, image.Solid, image.Colour) = (true, true, Colour.Clear);
			node.GetOrAdd<Mask>();
		});
		foreach (var widget in new[] { "InputField", "UIInputField", "Slider", "Scrollbar" })
			Template.AddWidget(widget, (node, _) => node.GetOrAdd<Image>().RaycastTarget = true);
		Template.AddWidget("Column", (node, _) => node.Add(new LinearLayout()));
		Template.AddWidget("Row", (node, _) => node.Add(new LinearLayout { Horizontal = true }));
		Template.AddWidget("Grid", (node, _) => node.GetOrAdd<GridLayout>());
		Template.AddWidget("Object", (_, _) => { });
		Template.AddWidget("Node", (_, _) => { });
	}

	/// <summary>
	/// Adds a label and an icon to a button, toggle or dropdown. The label is defined by the attributes label or labelId, labelStyle,
	/// labelColour, labelMargin and fontSize. The icon is defined by icon, iconSize, iconColour, iconAnchor and iconAt.
	/// </summary>
	static void AddLabelAndIcon(Node node, XElement element)
	{
		if (element.Attribute("label") != null || element.Attribute("labelId") != null)
			element.AddFirst(new XElement("Text", new XAttribute("name", "Text"),
				new XAttribute("margin", (string?)element.Attribute("labelMargin") ?? "30 30 12 18"),
				RenameAttribute("label", "value"), RenameAttribute("labelId", "id"), RenameAttribute("fontSize", "fontSize"),
				RenameAttribute("labelColour", "colour"),
				RenameAttribute("labelStyle", "style") ?? new XAttribute("font", "$font-title")));
		if (element.Attribute("icon") != null)
			element.AddFirst(new XElement("Image", new XAttribute("name", "Icon"),
				new XAttribute("at", (string?)element.Attribute("iconAt") ?? "0 4"), new XAttribute("preserveAspect", "true"),
				RenameAttribute("iconAnchor", "anchor"), RenameAttribute("icon", "sprite"), RenameAttribute("iconSize", "size"),
				RenameAttribute("iconColour", "colour")));
		foreach (var name in new[] { "label", "labelId", "fontSize", "labelColour", "labelStyle", "labelMargin", "icon", "iconSize",
			"iconColour", "iconAnchor", "iconAt" })
			element.Attribute(name)?.Remove();

		XAttribute? RenameAttribute(string from, string to) => (string?)element.Attribute(from) is { } value ? new(to, value) : null;
	}
}
