using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Xml.Linq;
using Base;

namespace Engine;

/// <summary>
/// Creates nodes from XML templates. Each element is a node, and the element's name is a component or widget type. Attributes set
/// properties of the node or its components. "with" adds more components, and "Component.property" selects one of them. "@Name" refers to
/// another node in the same template. "template" inserts another file, and "style" adds default attributes from UIPrefab/styles.xml.
/// </summary>
public static class Template
{
	internal const string StylesPath = "UIPrefab/styles";

	static readonly ConcurrentDictionary<string, Type> types = new(StringComparer.OrdinalIgnoreCase);
	static readonly Dictionary<string, Action<Node, XElement>> widgetBuilders = new(StringComparer.OrdinalIgnoreCase);

	/// <summary>Protects the shared style definitions, because several threads may read templates at the same time.</summary>
	static readonly Lock stylesLock = new();

	[ThreadStatic]
	static HashSet<string>? openFiles;

	sealed record PendingReference(object Target, MemberInfo Member, string Name, XElement Element);

	/// <summary>Makes all components of an assembly available in templates, by their class names.</summary>
	public static void Register(Assembly assembly)
	{
		foreach (var type in assembly.GetTypes())
			if (typeof(Component).IsAssignableFrom(type) && !type.IsAbstract && type.GetConstructor(Type.EmptyTypes) != null)
				types[type.Name] = type;
	}

	/// <summary>Registers a widget type, so that templates can use it as an element.</summary>
	/// <param name="build">
	/// A callback that adds the widget's components to a new node. It runs before the attributes and children of the element are read
	/// </param>
	public static void AddWidget(string name, Action<Node, XElement> build) => widgetBuilders[name] = build;

	static Template()
	{
		Register(typeof(Template).Assembly);
		Widgets.Register();
	}

	public static Node Read(string file, string name)
	{
		// Detect templates that contain themselves, because they would cause endless recursion.
		if (!(openFiles ??= []).Add(file))
			throw new InvalidDataException("the template contains itself");
		try
		{
			return Parse(XDocument.Load(file, LoadOptions.SetLineInfo).Root!, file, name);
		}
		finally
		{
			openFiles.Remove(file);
		}
	}

	static Node Parse(XElement root, string file, string name)
	{
		var node = Parse(root, file);
		node.Name = (string?)root.Attribute("name") ?? name;
		return node;
	}

	/// <summary>Creates a node from XML text instead of a file. Used by tests.</summary>
	public static Node Parse(string xml) => Parse(XElement.Parse(xml, LoadOptions.SetLineInfo), "");

	static Node Parse(XElement root, string file)
	{
		List<PendingReference> references = [];
		var node = Build(root, null, file, references);
		foreach (var reference in references)
		{
			var target = reference.Name == "" || node.Name == reference.Name ? node : node.TryFind(reference.Name);
			if (target == null)
				Warn(reference.Element, file, $"no node \"{reference.Name}\" for {reference.Member.Name}");
			else
				Set(reference.Target, reference.Member,
					TypeOf(reference.Member) == typeof(Node)
						? target
						: target.Components.FirstOrDefault(TypeOf(reference.Member).IsInstanceOfType));
		}
		return node;
	}

	static Node Build(XElement element, Node? parent, string file, List<PendingReference> references)
	{
		element = WithStyle(element, file);
		Node node;
		if ((string?)element.Attribute("template") is { } path && Assets.Load<Node>(path) is { } nested)
		{
			node = NodeCopy.Of(nested);
			node.Name = nested.Name;
		}
		else
			node = new(element.Name.LocalName);
		parent?.Attach(node);
		if ((string?)element.Attribute("name") is { } name)
			node.Name = name;

		var elementName = element.Name.LocalName;
		if (elementName is not ("Object" or "Node") && types.TryGetValue(elementName, out var type)
			&& !node.Components.Any(type.IsInstanceOfType))
			node.Add(type);
		if (elementName != "Object" && (parent == null || parent.Rect != null))
			node.MakeRect();
		foreach (var added in ((string?)element.Attribute("with") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Distinct())
			if (types.TryGetValue(added, out var component))
				node.Add(component);
			else
				Warn(element, file, $"unknown component \"{added}\"");
		if (widgetBuilders.TryGetValue(elementName, out var build))
			build(node, element);
		else if (elementName is not ("Object" or "Node") && !types.ContainsKey(elementName))
			Warn(element, file, $"unknown widget \"{elementName}\"");

		foreach (var attribute in element.Attributes())
			Apply(node, attribute, element, file, references);
		foreach (var child in element.Elements())
			Build(child, node, file, references);
		return node;
	}

	// The element's own attributes override those of its styles. If several styles set the same attribute, the first one counts.
	static XElement WithStyle(XElement element, string file)
	{
		if ((string?)element.Attribute("style") is not { } style)
			return element;
		// A style can be based on other styles. Remove the "style" attribute before reading them. Otherwise, two styles that refer to each other
		// would cause endless recursion.
		element.SetAttributeValue("style", null);
		List<XAttribute> attributes = [.. element.Attributes()];
		foreach (var name in style.Split(' ', StringSplitOptions.RemoveEmptyEntries))
			if (Assets.Load<XElement>(StylesPath)?.Element(name) is { } styleElement)
			{
				XAttribute[] styleAttributes;
				lock (stylesLock)
					styleAttributes = [.. WithStyle(styleElement, StylesPath + ".xml").Attributes()];
				// Both an element and its style can have a "with" attribute, which lists additional
				// components. Combine the two lists, so that the node gets all of these components.
				if (attributes.Find(static a => a.Name == "with") is { } with
					&& Array.Find(styleAttributes, static a => a.Name == "with") is { } more)
					attributes[attributes.IndexOf(with)] = new("with", $"{more.Value} {with.Value}");
				attributes.InsertRange(0,
					styleAttributes.Where(a => a.Name != "style" && attributes.TrueForAll(b => b.Name != a.Name)).ToArray());
			}
			else
				Warn(element, file, $"unknown style \"{name}\"");
		element.ReplaceAttributes(attributes.Select(a => new XAttribute(a)));
		return element;
	}

	static void Apply(Node node, XAttribute attribute, XElement element, string file, List<PendingReference> references)
	{
		var (name, value) = (attribute.Name.LocalName, attribute.Value);
		if (name is "name" or "with" or "template" or "style")
			return;
		var outerSource = MissingAssets.Source;
		MissingAssets.Source = (file, ((System.Xml.IXmlLineInfo)element).LineNumber);
		try
		{
			value = Engine.Styles.Resolve(value);
			if (ApplyNodeAttribute(node, name, value))
				return;

			var target = name.Split('.') is [var owner, var field]
				? (node.Components.LastOrDefault(c => c.GetType().Name.Equals(owner, StringComparison.OrdinalIgnoreCase)), field)
				: (null, name);
			foreach (var component in target.Item1 != null ? [target.Item1] : node.Components.Where(c => c is not UIRect))
				if (Member(component.GetType(), target.Item2) is { } member)
				{
					if (value.StartsWith('@') && (typeof(Component).IsAssignableFrom(TypeOf(member)) || TypeOf(member) == typeof(Node)))
						references.Add(new(component, member, value[1..], element));
					else
						Set(component, member, Convert(value, TypeOf(member)));
					return;
				}
			Warn(element, file, $"unknown attribute \"{name}\"");
		}
		catch (Exception e)
		{
			Warn(element, file, $"{name}=\"{value}\": {e.GetBaseException().Message}");
		}
		finally
		{
			MissingAssets.Source = outerSource;
		}
	}

	static bool ApplyNodeAttribute(Node node, string name, string value)
	{
		switch (name)
		{
			case "tag": node.Tag = value; return true;
			case "layer": node.Layer = value; return true;
			case "active": node.Active = value == "true"; return true;
			case "position": node.LocalPosition = ParseVector(value); return true;
			case "rotation": node.LocalEuler = value.Contains(' ') ? ParseVector(value) : new(0, 0, ParseNumber(value)); return true;
			case "scale": node.LocalScale = value.Contains(' ') ? ParseVector(value) : new(ParseNumber(value)); return true;
		}
		if (node.Rect is not { } rect)
			return false;
		switch (name)
		{
			case "at": rect.AnchoredPosition = ParsePair(value); return true;
			case "size": rect.SizeDelta = ParsePair(value); return true;
			case "width": rect.SizeDelta = rect.SizeDelta with { X = ParseNumber(value) }; return true;
			case "height": rect.SizeDelta = rect.SizeDelta with { Y = ParseNumber(value) }; return true;
			case "pivot": rect.Pivot = ParsePair(value); return true;
			case "anchor": Anchor(rect, value); return true;
			case "margin":
				// Sets the distances between the edges of a rectangle and those of its parent: left, right, top, bottom.
				var m = value.Split(' ').Select(ParseNumber).ToArray();
				if (m.Length == 1)
					m = [m[0], m[0], m[0], m[0]];
				(rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
				rect.SizeDelta = new(-m[0] - m[1], -m[2] - m[3]);
				rect.AnchoredPosition = new(m[0] * (1 - rect.Pivot.X) - m[1] * rect.Pivot.X, m[3] * (1 - rect.Pivot.Y) - m[2] * rect.Pivot.Y);
				return true;
			default: return false;
		}
	}

	/// <summary>
	/// Sets the anchors of a rectangle. The value is "stretch", a combination of "left", "right", "top", "bottom", "center", "wide" and
	/// "tall", or a list of numbers: min x, min y, and optionally max x and max y.
	/// </summary>
	static void Anchor(UIRect rect, string value)
	{
		if (char.IsDigit(value[0]))
		{
			var v = value.Split(' ').Select(ParseNumber).ToArray();
			(rect.AnchorMin, rect.AnchorMax) = (new(v[0], v[1]), v.Length > 2 ? new(v[2], v[3]) : new(v[0], v[1]));
			return;
		}
		Vector2 min = new(0.5f), max = new(0.5f);
		if (value == "stretch")
			(min, max) = (Vector2.Zero, Vector2.One);
		else
			foreach (var word in value.Split(' '))
				switch (word)
				{
					case "left": min.X = max.X = 0; break;
					case "right": min.X = max.X = 1; break;
					case "top": min.Y = max.Y = 1; break;
					case "bottom": min.Y = max.Y = 0; break;
					case "wide": (min.X, max.X) = (0, 1); break;
					case "tall": (min.Y, max.Y) = (0, 1); break;
					case "center": break;
					default: throw new FormatException($"unknown anchor \"{word}\"");
				}
		(rect.AnchorMin, rect.AnchorMax) = (min, max);
		if (value == "stretch")
			rect.SizeDelta = Vector2.Zero;
	}

	static void Warn(XElement element, string file, string text) =>
		Log.Warn($"{Assets.DisplayPath(file)}:{((System.Xml.IXmlLineInfo)element).LineNumber}: "
			+ $"{text} on <{element.Name.LocalName} name=\"{(string?)element.Attribute("name")}\">");

	static MemberInfo? Member(Type type, string name)
	{
		const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase;
		return type.GetProperty(name, Any) is { CanWrite: true } property ? property : type.GetField(name, Any);
	}

	static Type TypeOf(MemberInfo member) => member is PropertyInfo p ? p.PropertyType : ((FieldInfo)member).FieldType;

	static void Set(object target, MemberInfo member, object? value)
	{
		if (member is PropertyInfo property)
			property.SetValue(target, value);
		else
			((FieldInfo)member).SetValue(target, value);
	}

	static float ParseNumber(string s) => float.Parse(s, CultureInfo.InvariantCulture);

	static Vector2 ParsePair(string s) => s.Split(' ') is [var x, var y] ? new(ParseNumber(x), ParseNumber(y)) : new(ParseNumber(s));

	static Vector3 ParseVector(string s) => s.Split(' ') is [var x, var y, var z] ? new(ParseNumber(x), ParseNumber(y), ParseNumber(z))
		: s.Split(' ') is [var a, var b] ? new(ParseNumber(a), ParseNumber(b), 0)
		: new(ParseNumber(s));

	static object? Convert(string text, Type type)
	{
		type = Nullable.GetUnderlyingType(type) ?? type;
		if (type == typeof(string))
			return text.Replace("\\n", "\n");
		if (type == typeof(bool))
			return text is "true" or "1";
		if (type == typeof(Vector2))
			return ParsePair(text);
		if (type == typeof(Vector3))
			return ParseVector(text);
		if (type == typeof(Vector4))
			return text.Split(' ') is [var x, var y, var z, var w]
				? new Vector4(ParseNumber(x), ParseNumber(y), ParseNumber(z), ParseNumber(w))
				: new Vector4(ParseNumber(text));
		if (type == typeof(Colour))
			return Colour.Parse(text);
		if (type == typeof(Curve))
			return Curve.Parse(text);
		if (type.IsEnum)
			return Enum.Parse(type, text, ignoreCase: true);
		if (type == typeof(Sprite))
			return Assets.Load<Sprite>(text);
		if (type == typeof(Texture))
			return Assets.Load<Texture>(text);
		if (type == typeof(Node))
			return Assets.Load<Node>(text);
		if (type.IsArray)
			return ToArray(text.Split(text.Contains(';') ? ';' : ' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries),
				type.GetElementType()!);
		return System.Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
	}

	static Array ToArray(string[] parts, Type element)
	{
		var array = Array.CreateInstance(element, parts.Length);
		for (var i = 0; i < parts.Length; i++)
			array.SetValue(Convert(parts[i], element), i);
		return array;
	}
}
