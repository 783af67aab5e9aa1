/*
 * Connects the toolbar's buttons to DeveloperTools and to the log settings. The first OnOpen binds
 * everything; later ones only hide the log sheet again. While the toolbar is rendered, it also
 * keeps the developer tools in front.
 */
using Engine;

namespace ZT4.Client;

/// <summary>The developers' toolbar at the left edge of the screen, which opens the other tools.</summary>
public sealed class GW_DeveloperTools : WidgetBase
{
	bool isBound;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetShown("LogSheet", false);
		// Binding twice would add a second Changed handler to the level list.
		if (isBound)
			return;
		isBound = true;
		// Put the toolbar in the layer that stays visible during replays.
		foreach (var node in Node.Tree())
			node.Layer = Layers.ReplayInditor;
		this.SetButton("Match", null, static () => DeveloperTools.Toggle(WidgetID.FrameManageWiget));
		this.SetButton("Range", null, DeveloperTools.OpenRange);
		this.SetButton("Hub", null, DeveloperTools.OpenHub);
		this.SetButton("Skills", null, () =>
		{
			DeveloperTools.TestsSkills = !DeveloperTools.TestsSkills;
			ShowSkills();
		});
		this.SetButton("Values", null, static () => DeveloperTools.Toggle(WidgetID.GW_ParasArea));
		this.SetButton("Levels", null, DeveloperTools.OpenLevels);
		this.SetButton("Objects", null, DeveloperTools.ToggleObjects);
		ShowSkills();
		BindLog();
	}

	void ShowSkills()
	{
		// Reads the switch back instead of tracking it here, so the colour shows the value in
		// effect.
		if (Node.Get<Button>("Skills")?.Label is { } label)
			label.Colour = Colour.Parse(DeveloperTools.TestsSkills ? "#FFC22E" : "#FFF7E8");
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		// Repeated on each render update, because a widget opened later can cover the tools.
		DeveloperTools.KeepOnTop();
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
		levels.Options = Enum.GetNames<LogLevel>();
		// List positions double as enum values, so LogLevel must count up from 0 without gaps.
		levels.Value = (int)log.LogLevel;
		levels.Changed += level => log.LogLevel = (LogLevel)level;
	}
}
