using System.Xml.Linq;

namespace Engine;

/// <summary>The element names of templates that stand for more than one component.</summary>
static class Widgets
{
	public static void Register()
	{
		Template.AddKind("Button", (node, element) =>
		{
			var image = node.GetOrAdd<Image>();
			image.RaycastTarget = true;
			Label(node, element);
		});
		Template.AddKind("Toggle", (node, element) =>
		{
			node.GetOrAdd<Image>().RaycastTarget = true;
			Label(node, element);
		});
		// A plain area that takes the pointer, seen or not.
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
		Template.AddKind("InputField", (node, _) => node.GetOrAdd<Image>().RaycastTarget = true);
		Template.AddKind("Slider", (node, _) => node.GetOrAdd<Image>().RaycastTarget = true);
		Template.AddKind("Column", (node, _) => node.Add(new LinearLayout()));
		Template.AddKind("Row", (node, _) => node.Add(new LinearLayout { Horizontal = true }));
		Template.AddKind("Grid", (node, _) => node.GetOrAdd<GridLayout>());
		Template.AddKind("Object", (_, _) => { });
		Template.AddKind("Node", (_, _) => { });
	}

	/// <summary>label="..." or labelId="..." gives a key a text that fills it; fontSize goes with it.</summary>
	static void Label(Node node, XElement element)
	{
		if (element.Attribute("label") == null && element.Attribute("labelId") == null)
			return;
		var child = new Node("Text");
		node.Attach(child);
		var text = child.Add<Text>();
		child.Rect!.Stretch();
		(child.Rect.SizeDelta, child.Rect.AnchoredPosition) = (new(-48, -30), new(0, 4));
		(text.Value, text.Id) = ((string?)element.Attribute("label") ?? "", (string?)element.Attribute("labelId"));
		text.Font = "BlackItalic";
		text.FontSize = (float?)element.Attribute("fontSize") ?? 32;
		if ((string?)element.Attribute("labelColour") is { } colour)
			text.Colour = Colour.Parse(colour);
		foreach (var name in new[] { "label", "labelId", "fontSize", "labelColour" })
			element.Attribute(name)?.Remove();
	}
}
