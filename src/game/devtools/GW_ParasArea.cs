/*
 * Builds an editable row for each tuning value from three template nodes, grouped by section, with
 * a button per section that scrolls to it. The first opening builds the form and later ones only
 * refresh it. Accepted text goes through TrySetValue straight into the running configuration, and
 * SaveFun writes the global changes collected in the meantime. Opening pauses the application;
 * closing resumes it and makes both players recalculate their abilities.
 */
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>An editor for all tuning values, such as the speed of the ball. The game is paused while the editor is open.</summary>
public sealed class GW_ParasArea : WidgetBase
{
	const string AttributePrefix = "Stat_";
	const string MaxAttributePrefix = "Stat_Max";

	readonly Dictionary<string, (Node Row, InputField Value)> rows = [];
	readonly List<(Node Header, List<string> Keys)> groups = [];

	/// <summary>
	/// Global values changed since the last successful save, by key. Player attributes aren't
	/// collected here.
	/// </summary>
	readonly Dictionary<string, object> unsaved = [];

	ScrollRect? list;

	static GameConfigurations Settings => GameConfigurations.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Application.Instance.ApplicationState = ApplicationState.Pause;
		// A list that is already set means the rows exist. Building them again would need the
		// templates, which the first build destroys.
		if (list != null)
		{
			Refresh();
			return;
		}
		list = Node.Get<ScrollRect>("parasAreaScrollView");
		this.SetButton("SaveButton", null, SaveFun);
		this.SetButton("BackButton", null, static () => DeveloperTools.Close(WidgetID.GW_ParasArea));
		if (Node.Get<InputField>("Search") is { } search)
			search.Changed += Search;
		FillGroupValue();
	}

	void FillGroupValue()
	{
		Node button = Node.FindChildRecursive("VC_Button")!, header = Node.FindChildRecursive("VC_ConfigGroup")!,
			row = Node.FindChildRecursive("VC_Element")!;
		foreach (var section in Settings.GetAllItems().Where(static i => i.SectionName.Length > 0).GroupBy(static i => i.SectionName))
		{
			var headerNode = header.Copy(header.Parent);
			headerNode.ReplaceText("Header", section.Key);
			List<string> keys = [];
			foreach (var item in section)
				if (item.IsValidKey && Settings.GetMyParameters().GetValueOrDefault(item.Key) is IConvertible && !rows.ContainsKey(item.Key))
				{
					rows[item.Key] = BindRow(row.Copy(row.Parent), item);
					keys.Add(item.Key);
				}
			// A section without usable values loses its header again and gets no button.
			if (keys.Count == 0)
			{
				headerNode.Destroy();
				continue;
			}
			groups.Add((headerNode, keys));
			var sectionButton = button.Copy(button.Parent);
			// Scrolls to the header's position, kept within the list's range. A header at Y -300
			// with height 40 gives an offset of 300 - 20 = 280.
			sectionButton.Get<Button>()!.SetClick(() =>
				list!.Offset = new(0, Math.Clamp(-headerNode.Rect!.AnchoredPosition.Y - headerNode.Rect.Height / 2, 0, list.MaxOffset.Y)));
			sectionButton.ReplaceText("Text", section.Key.Split(',')[0]);
		}
		foreach (var template in new[] { button, header, row })
			template.Destroy();
	}

	(Node, InputField) BindRow(Node row, ConfigItem item)
	{
		row.Name = item.Key;
		row.ReplaceText("Name", item.Key);
		row.ReplaceText("Comment", item.Comment.TrimStart('-'));
		var field = row.GetBelow<InputField>()!;
		field.Bind(() => Settings.GetMyConfig<string>(item.Key) ?? "", text => TrySetValue(item.Key, text));
		return (row, field);
	}

	/// <summary>
	/// Parses the text against the key's current value. Returns false and changes nothing if that
	/// gives no value.
	/// </summary>
	bool TrySetValue(string key, string text)
	{
		if (TuningValue.Parse(Settings.GetMyParameters()[key], text) is not { } value)
			return false;
		// "Stat_Speed" would only go to SetMyConfig, so saving leaves it out. "Stat_MaxSpeed" and
		// keys without the prefix are set globally and remembered for saving.
		if (key.StartsWith(AttributePrefix, StringComparison.Ordinal) && !key.StartsWith(MaxAttributePrefix, StringComparison.Ordinal))
			Settings.SetMyConfig(key, value);
		else
		{
			Settings.SetMyGlobalConfig(key, value);
			unsaved[key] = value;
		}
		return true;
	}

	/// <summary>Updates all fields with the current values.</summary>
	public void Refresh()
	{
		foreach (var (key, (_, field)) in rows)
			field.Value = Settings.GetMyConfig<string>(key) ?? "";
	}

	void Search(string text)
	{
		foreach (var (header, keys) in groups)
		{
			header.Active = false;
			// Shows each row whose key contains the text, ignoring case, and the header if at
			// least one row matches. An empty text shows everything.
			foreach (var key in keys)
				header.Active |= rows[key].Row.Active = key.Contains(text, StringComparison.OrdinalIgnoreCase);
		}
		list!.Offset = default;
	}

	void SaveFun()
	{
		try
		{
			// The changes are cleared only after the write succeeds, so a failed save keeps them
			// for the next try.
			Settings.SaveValues(unsaved);
			unsaved.Clear();
			MessageBox.ShowAlertBox("Saved.");
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn(e.Message);
			MessageBox.ShowAlertBox($"Not saved: {e.Message}");
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		Application.Instance.ApplicationState = ApplicationState.Running;
		myPlayer.Live()?.RecalEnhancedAbiliteis();
		oppPlayer.Live()?.RecalEnhancedAbiliteis();
	}
}
