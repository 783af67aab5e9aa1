/*
 * Connects the toolbar's buttons to Workshop, which opens or toggles the tools, and the log sheet
 * to SimpleLog. Only the first opening binds the controls; each opening hides the log sheet. While
 * the toolbar is updated, it asks Workshop in each frame to keep it on top.
 */
using Engine;

namespace ZT4.Client;

/// <summary>The developers' toolbar at the left edge of the screen, which opens the other tools.</summary>
public sealed class GW_Workshop : WidgetBase
{
	bool isBound;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetShown("LogSheet", false);
		// Binding again would add a second handler to the log level dropdown.
		if (isBound)
			return;
		isBound = true;
		// Put the toolbar in the layer that stays visible during replays.
		foreach (var node in Node.Tree())
			node.Layer = Layers.ReplayInditor;
		this.SetButton("Match", null, static () => Workshop.Toggle(WidgetID.FrameManageWiget));
		this.SetButton("Range", null, Workshop.OpenRange);
		this.SetButton("Hub", null, Workshop.OpenHub);
		this.SetButton("Skills", null, () =>
		{
			// The flag lives in Workshop, so the label's colour is derived from it here and when
			// the toolbar is first bound.
			Workshop.TestsSkills = !Workshop.TestsSkills;
			ShowSkills();
		});
		this.SetButton("Values", null, static () => Workshop.Toggle(WidgetID.GW_ParasArea));
		this.SetButton("Levels", null, Workshop.OpenLevels);
		this.SetButton("Objects", null, Workshop.ToggleObjects);
		ShowSkills();
		BindLog();
	}

	void ShowSkills()
	{
		if (Node.Get<Button>("Skills")?.Label is { } label)
			label.Colour = Colour.Parse(Workshop.TestsSkills ? "#FFC22E" : "#FFF7E8");
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		Workshop.KeepOnTop();
	}

	void BindLog()
	{
		var log = SimpleLog.Instance;
		this.SetButton("Log", null, () => Node.FindChildRecursive("LogSheet")!.Active ^= true);
		this.SetButton("Folder", null, () =>
		{
			Directory.CreateDirectory(log.LogRootDir);
			Device.Shell.Open(new(log.LogRootDir + Path.DirectorySeparatorChar));
		});
		this.ReplaceText("Path", log.LogRootDir);
		if (Node.Get<Dropdown>("Level") is not { } levels)
			return;
		// The dropdown's index is cast to LogLevel and back, so the enum's values must run from 0
		// without gaps.
		levels.Options = Enum.GetNames<LogLevel>();
		levels.Value = (int)log.LogLevel;
		levels.Changed += level => log.LogLevel = (LogLevel)level;
	}
}
