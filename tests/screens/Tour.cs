using Base;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Opens the screens of the real game, saves a screenshot of each, and collects the problems from the log.</summary>
sealed class Tour : IDisposable
{
	const string ViewFolder = "Views/", WindowFolder = "Window/", WidgetFolder = "GlobalWidget/";

	readonly List<string> problems = [], ignoredProblems = [];
	readonly HashSet<string> capturedTemplates = [];
	readonly string screenshotFolder;

	public GameUnderTest Game { get; }

	/// <summary>Missing nodes, unknown texts, missing images, errors and failed steps.</summary>
	public IEnumerable<string> Problems => problems.Distinct().Where(c => !ignoredProblems.Exists(c.Contains));

	static ViewManager Manager => ViewManager.Instance;

	/// <param name="name">The name of the folder for the screenshots</param>
	public Tour(string name)
	{
		Log.Written += RecordProblem;
		Game = new(name, debug: true);
		screenshotFolder = Path.Combine(Screenshots.Folder, name);
	}

	/// <summary>Ignores problems that the tour causes itself.</summary>
	public void IgnoreProblems(params string[] texts) => ignoredProblems.AddRange(texts);

	void RecordProblem(string kind, string text)
	{
		lock (problems)
			if (kind != "info")
				problems.Add(string.Join('\n', text.Split('\n').Take(3)));
	}

	/// <summary>Returns all templates of views, windows and widgets that the tour hasn't seen yet.</summary>
	public List<string> UnseenTemplates() => [.. FindTemplates(ViewFolder, WindowFolder, WidgetFolder).Except(capturedTemplates)];

	/// <summary>Returns the paths of all templates in the given folders, relative to UIPrefab.</summary>
	public static IEnumerable<string> FindTemplates(params string[] folders)
	{
		var root = Path.Combine(Assets.Root, "UIPrefab");
		return folders.SelectMany(folder => Directory.EnumerateFiles(Path.Combine(root, folder), "*.xml", SearchOption.AllDirectories))
			.Select(file => Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/')).Order(StringComparer.Ordinal);
	}

	/// <summary>Runs a step of the tour and returns to the hub. If the step fails, this is recorded as a problem.</summary>
	public void Run(Action<Tour> step)
	{
		try
		{
			step(this);
		}
		catch (Exception e)
		{
			RecordProblem("error", $"{step.Method.Name}: {e.Message}");
		}
		Manager.SwitchView(ViewID.MainView);
		Game.Wait(1);
		Game.CloseGiftWindows();
		Manager.CloseAllWindow();
	}

	/// <summary>Opens a view, window or widget without parameters and takes a screenshot.</summary>
	public void Visit(string template)
	{
		var id = template[(template.IndexOf('/') + 1)..];
		if (template.StartsWith(WindowFolder))
			VisitWindow(id);
		else if (template.StartsWith(ViewFolder))
			VisitView(id);
		else
		{
			Manager.ShowWidget(id);
			CaptureWidget(id);
			Manager.DestroyWidget(id);
		}
	}

	public void VisitView(string id, params object?[] paras)
	{
		Manager.SwitchView(id, paras);
		CaptureView(id);
	}

	/// <summary>Opens a window, takes a screenshot and closes the window.</summary>
	public void VisitWindow(string id, params object?[] paras)
	{
		Manager.OpenWindow(id, paras);
		if (Manager.IsWindowOpen(id))
			CaptureAndClose(id);
		else
			RecordProblem("error", $"{id} closes immediately");
	}

	public void CaptureAndClose(string id, double settleTime = 1)
	{
		CaptureWindow(id, settleTime: settleTime);
		Manager.CloseWindow(id);
		Game.Wait(UIWindowBase.ZoomInLength);
	}

	// These methods wait until a screen is visible and take a screenshot. If a
	// screen has several pages, the name of the page is added to the file name.

	public void CaptureView(string id, string page = "", double settleTime = 1) =>
		Capture(ViewFolder + id, () => Manager.CurrentViewID == id, page, settleTime);

	public void CaptureWindow(string id, string page = "", double settleTime = 1) =>
		Capture(WindowFolder + id, () => Manager.IsWindowOpen(id), page, settleTime);

	public void CaptureWidget(string id, double settleTime = 1) =>
		Capture(WidgetFolder + id, () => Game.Shows(id) || Game.Shows(id + "(Clone)"), "", settleTime);

	/// <summary>Waits for a view that closes too quickly for a screenshot.</summary>
	public void WaitForView(string id)
	{
		Game.Until(() => Manager.CurrentViewID == id || Manager.PreViewId == id, id);
		capturedTemplates.Add(ViewFolder + id);
	}

	void Capture(string template, Func<bool> condition, string page, double settleTime)
	{
		Game.Until(condition, template);
		Game.Wait(settleTime);
		capturedTemplates.Add(template);
		// Templates for pages and cells count as seen if another screen contains them.
		var componentTypes = Canvas.Main!.Node.AllBelow<Component>().Select(static c => c.GetType()).ToHashSet();
		capturedTemplates.UnionWith(UnseenTemplates().Where(t =>
			!IsScreen(t) && Assets.Load<Node>("UIPrefab/" + t)?.Components.All(c => componentTypes.Contains(c.GetType())) == true));
		// Labels only look up their text when it's read. Read all of them, including hidden ones, to find unknown texts.
		foreach (var label in Canvas.Main.Node.AllBelow<Text>())
			_ = label.DisplayedText;
		foreach (var button in ClickTargets.Visible().Where(LooksLikeButton).Where(static k => !RespondsToTouch(k)))
			RecordProblem("error", $"{template}: {button.Path} looks like a button, but can't be clicked");
		Screenshots.Save(Path.Combine(screenshotFolder, $"{template.Replace('/', '-')}{(page == "" ? "" : "-" + page)}.png"));
	}

	static bool LooksLikeButton(Node node) => node.Get<Image>()?.Sprite?.Name is { } imageName
		&& imageName.Contains("button-") && !imageName.Contains("button-off") && !imageName.Contains("button-light");

	/// <summary>Whether a click on the centre of an image reaches the button that it belongs to.</summary>
	static bool RespondsToTouch(Node button)
	{
		var owner = button;
		while (owner != null && owner.Get<IPointerClick>() == null)
			owner = owner.Parent;
		var corners = button.Rect!.WorldCorners();
		var middle = (corners[0] + corners[2]) / 2;
		return owner?.Tree().Any(n => n.ActiveInTree && n.Get<Graphic>() is { Enabled: true, RaycastTarget: true }
			&& ContainsMiddle(n.Rect!)) == true;

		bool ContainsMiddle(UIRect rect) =>
			rect.WorldCorners() is var area && area[0].X <= middle.X && middle.X <= area[2].X && area[0].Y <= middle.Y && middle.Y <= area[2].Y;
	}

	/// <summary>Whether a template is a screen with its own ID. The same folders also contain templates for pages and cells.</summary>
	public static bool IsScreen(string template)
	{
		var id = template[(template.IndexOf('/') + 1)..];
		if (template.StartsWith(WindowFolder))
			return Assets.Load<Node>("UIPrefab/" + template)?.Get<UIWindowBase>() != null;
		var idType = template.StartsWith(ViewFolder) ? typeof(ViewID) : typeof(WidgetID);
		return idType.GetFields().Any(f => id.Equals(f.GetRawConstantValue()));
	}

	public void Dispose()
	{
		Log.Written -= RecordProblem;
		Game.Dispose();
	}
}
