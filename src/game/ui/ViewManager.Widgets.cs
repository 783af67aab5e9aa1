/*
 * Keeps each widget's components in a dictionary by id, from the first ShowWidget until
 * DestroyWidget. CloseWidget leaves the entry in place, so showing the widget again resumes the
 * same nodes instead of copying the template. Broadcast reads the same dictionary and skips frame
 * updates for components whose Actived is false.
 */
using Base;
using Engine;

namespace ZT4.Client;

partial class ViewManager
{
	readonly OrderedDictionary<string, List<ViewComponetBase>> widgets = [];

	/// <summary>The ID of the widget that was shown last, or an empty string if any widget has been hidden since then.</summary>
	public string CurrentWidgetID { get; private set; } = "";

	public void ShowWidget(string id)
	{
		CurrentWidgetID = id;
		globalWidgetsRoot!.ToFront();
		if (widgets.TryGetValue(id, out var parts))
		{
			foreach (var part in parts)
				part.Actived = true;
			if (GetWidget(id) is { } top)
			{
				top.ToFront();
				top.Active = true;
			}
			foreach (var part in parts.ToArray())
				Guard(part, () => part.OnResumeFromPool([]));
		}
		else
		{
			if (!Assets.Exists(globalwidgetPath + id) || ResourceManager.Instance.Load<Node>(globalwidgetPath + id) is not { } template)
			{
				Log.Error($"No widget \"{id}\"");
				return;
			}
			var node = template.Copy(globalWidgetsRoot);
			StretchToParent(node);
			parts = [.. node.AllBelow<ViewComponetBase>()];
			foreach (var part in parts.ToArray())
				Guard(part, () => part.OnOpen([]));
			// Registered only after the OnOpen calls, so GetWidget can't find this copy while they
			// run.
			widgets[id] = parts;
			changeCount++;
			node.ToFront();
		}
		foreach (var part in parts)
			part.Actived = true;
	}

	/// <summary>Hides a widget, but lets it receive server messages.</summary>
	public void CloseWidget(string id)
	{
		CurrentWidgetID = "";
		if (widgets.TryGetValue(id, out var parts))
			foreach (var part in parts.ToArray())
				if (!part.Gone)
				{
					part.Actived = false;
					Guard(part, part.OnClose);
				}
	}

	public void DestroyWidget(string id)
	{
		// Runs OnClose while the nodes still exist. Removing the entry afterwards makes the next
		// ShowWidget build a new copy.
		CloseWidget(id);
		if (!widgets.Remove(id, out var parts))
			return;
		changeCount++;
		foreach (var part in parts)
			part.Node.Destroy();
	}

	/// <summary>Returns the root node of a widget.</summary>
	public Node? GetWidget(string id)
	{
		if (!widgets.TryGetValue(id, out var parts) || parts.Find(static p => !p.Gone) is not { } part)
			return null;
		var top = part.Node;
		// The component may sit deep inside the template, so climb to the direct child of
		// globalWidgetsRoot.
		while (top.Parent is { } parent && parent != globalWidgetsRoot)
			top = parent;
		return top;
	}

	/// <summary>
	/// Can still be true after CloseWidget, because that keeps the entry.
	/// </summary>
	public bool IsWidgetShow(string id) => GetWidget(id) != null;
}
