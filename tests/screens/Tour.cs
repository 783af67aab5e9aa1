using Base;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Goes from screen to screen of the real game, leaves a picture of each, and notes all that the log has against them.</summary>
sealed class Tour : IDisposable
{
	const string Views = "Views/", Windows = "Window/", Widgets = "GlobalWidget/";

	readonly List<string> problems = [], ignored = [];
	readonly HashSet<string> seen = [];
	readonly string pictures;

	public GameUnderTest Game { get; }

	/// <summary>Names that code looks up in vain, unknown texts, missing pictures, errors, and steps that did not work.</summary>
	public IEnumerable<string> Problems => problems.Distinct().Where(c => !ignored.Exists(c.Contains));

	static ViewManager Manager => ViewManager.Instance;

	/// <param name="name">of the folder of its pictures</param>
	public Tour(string name)
	{
		Log.Written += RecordProblem;
		Game = new(name, debug: true);
		pictures = Path.Combine(Screenshots.Folder, name);
	}

	/// <summary>Lines of the log that the tour brings about itself.</summary>
	public void IgnoreProblems(params string[] words) => ignored.AddRange(words);

	void RecordProblem(string kind, string text)
	{
		lock (problems)
			if (kind != "info")
				problems.Add(string.Join('\n', text.Split('\n').Take(3)));
	}

	/// <summary>Every template of a view, window or widget that the tour has not seen yet.</summary>
	public List<string> UnseenTemplates() => [.. Templates(Views, Windows, Widgets).Except(seen)];

	/// <summary>By their paths below UIPrefab.</summary>
	public static IEnumerable<string> Templates(params string[] folders)
	{
		var root = Path.Combine(Assets.Root, "UIPrefab");
		return folders.SelectMany(folder => Directory.EnumerateFiles(Path.Combine(root, folder), "*.xml", SearchOption.AllDirectories))
			.Select(file => Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/')).Order(StringComparer.Ordinal);
	}

	/// <summary>Goes a stretch of the way. One that fails is noted, and the next begins in the hub.</summary>
	public void Run(Action<Tour> stretch)
	{
		try
		{
			stretch(this);
		}
		catch (Exception e)
		{
			RecordProblem("error", $"{stretch.Method.Name}: {e.Message}");
		}
		Manager.SwitchView(ViewID.MainView);
		Game.Wait(1);
		Game.PassGifts();
		Manager.CloseAllWindow();
	}

	/// <summary>Opens a template without any values.</summary>
	public void Open(string template)
	{
		var id = template[(template.IndexOf('/') + 1)..];
		if (template.StartsWith(Windows))
			Window(id);
		else if (template.StartsWith(Views))
			View(id);
		else
		{
			Manager.ShowWidget(id);
			CaptureWidget(id);
			Manager.DestroyWidget(id);
		}
	}

	public void View(string id, params object?[] paras)
	{
		Manager.SwitchView(id, paras);
		CaptureView(id);
	}

	/// <summary>Opens it, looks at it and closes it.</summary>
	public void Window(string id, params object?[] paras)
	{
		Manager.OpenWindow(id, paras);
		if (Manager.IsWindowOpen(id))
			CaptureAndClose(id);
		else
			RecordProblem("error", $"{id} does not stay open");
	}

	public void CaptureAndClose(string id, double settle = 1)
	{
		CaptureWindow(id, settle: settle);
		Manager.CloseWindow(id);
		Game.Wait(UIWindowBase.ZoomInLength);
	}

	// These wait until the game itself shows a screen. A page names one of several pictures of it.

	public void CaptureView(string id, string page = "", double settle = 1) => Capture(Views + id, () => Manager.CurrentViewID == id, page, settle);

	public void CaptureWindow(string id, string page = "", double settle = 1) => Capture(Windows + id, () => Manager.IsWindowOpen(id), page, settle);

	public void CaptureWidget(string id, double settle = 1) => Capture(Widgets + id, () => Game.Shows(id) || Game.Shows(id + "(Clone)"), "", settle);

	/// <summary>For a view that leads on to the next before anybody could see it.</summary>
	public void WaitForView(string id)
	{
		Game.Until(() => Manager.CurrentViewID == id || Manager.PreViewId == id, id);
		seen.Add(Views + id);
	}

	void Capture(string template, Func<bool> shows, string page, double settle)
	{
		Game.Until(shows, template);
		Game.Wait(settle);
		seen.Add(template);
		// Pages and cells are seen in what holds them.
		var parts = Canvas.Main!.Node.AllBelow<Component>().Select(static c => c.GetType()).ToHashSet();
		seen.UnionWith(UnseenTemplates().Where(t => !IsScreen(t) && Assets.Load<Node>("UIPrefab/" + t)?.Components.All(c => parts.Contains(c.GetType())) == true));
		// Labels look their texts up when they are written, also those that are switched off just now.
		foreach (var label in Canvas.Main.Node.AllBelow<Text>())
			_ = label.Shown;
		foreach (var key in ClickTargets.Visible().Where(LooksLikeButton).Where(static k => !RespondsToTouch(k)))
			RecordProblem("error", $"{template}: {key.Path} looks like a key, but does not answer");
		Screenshots.Save(Path.Combine(pictures, $"{template.Replace('/', '-')}{(page == "" ? "" : "-" + page)}.png"));
	}

	static bool LooksLikeButton(Node node) => node.Get<Image>()?.Sprite?.Name is { } picture && picture.Contains("button-") && !picture.Contains("button-off") && !picture.Contains("button-light");

	/// <summary>Whether the button to which it belongs takes a touch in its middle.</summary>
	static bool RespondsToTouch(Node key)
	{
		var owner = key;
		while (owner != null && owner.Get<IPointerClick>() == null)
			owner = owner.Parent;
		var corners = key.Rect!.WorldCorners();
		var middle = (corners[0] + corners[2]) / 2;
		return owner?.Tree().Any(n => n.ActiveInTree && n.Get<Graphic>() is { Enabled: true, RaycastTarget: true }
			&& n.Rect!.WorldCorners() is var area && area[0].X <= middle.X && middle.X <= area[2].X && area[0].Y <= middle.Y && middle.Y <= area[2].Y) == true;
	}

	/// <summary>What opens by its id, as against the pages and cells that lie in the same folders.</summary>
	public static bool IsScreen(string template)
	{
		var id = template[(template.IndexOf('/') + 1)..];
		return template.StartsWith(Windows) ? Assets.Load<Node>("UIPrefab/" + template)?.Get<UIWindowBase>() != null
			: (template.StartsWith(Views) ? typeof(ViewID) : typeof(WidgetID)).GetFields().Any(f => id.Equals(f.GetRawConstantValue()));
	}

	public void Dispose()
	{
		Log.Written -= RecordProblem;
		Game.Dispose();
	}
}
