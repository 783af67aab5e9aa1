using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Manages the whole UI, which consists of views (full-screen pages), windows (pop-ups) and widgets.</summary>
public sealed partial class ViewManager : Singleton<ViewManager>
{
	public const string vcBasePath = "UIPrefab/ViewComponet", globalwidgetPath = "UIPrefab/GlobalWidget/", WinRootName = "WinRoot";

	const string ViewRootPath = "UIPrefab/Views/ViewRoot", MainView = ViewID.MainView;

	readonly Stack<ViewInfo> viewStack = [];

	/// <summary>Views that are reused instead of destroyed, because they open in every round of a match.</summary>
	readonly List<string> needCachedViews = [];

	Node? viewRoot, globalWidgetsRoot, windowRoot;
	bool needCacheView;
	(bool Beginner, bool LocalTest, bool TestSkill) cachedMode;

	/// <summary>Whether the current view is closing. No other view can open during this time.</summary>
	bool isClosingView;

	public Node MainCanvas { get; private set; } = null!;

	public string CurrentViewID { get; private set; } = "";

	public string CurrentViewName => GetLastPart(CurrentViewID);

	/// <summary>The id of the previous view.</summary>
	public string PreViewId { get; private set; } = "";

	public List<ViewComponetBase> CurrentVcs { get; private set; } = [];

	public Node? GetCurrentView => viewRoot?.Children.FirstOrDefault();

	public List<Node> GetAllView() => [.. viewRoot?.Children ?? []];

	public static string ViewIdToViewPrefabPath(string viewId) => "UIPrefab/Views/" + viewId;

	static string GetLastPart(string id) => id[(id.LastIndexOf('/') + 1)..];

	/// <summary>Creates the parent nodes for views, widgets and windows, unless they already exist.</summary>
	public void Initial()
	{
		MainCanvas = World.Find("Canvas") ?? throw new InvalidOperationException("No canvas in the scene");
		CurrentVcs = [];
		changeCount++;
		viewRoot = viewRoot.Live() ?? MakeRoot(ViewRootPath, "ViewRoot", MainCanvas);
		globalWidgetsRoot = globalWidgetsRoot.Live() ?? MakeRoot("UIPrefab/GlobalWidget/GlobalWidgetRoot", "GlobalWidgetRoot", MainCanvas);
		windowRoot = windowRoot.Live() ?? MakeRoot("UIPrefab/Window/WinRoot", WinRootName, MainCanvas);
	}

	static Node MakeRoot(string path, string name, Node parent)
	{
		var root = ResourceManager.Instance.Load<Node>(path)?.Copy(parent) ?? Node.Create(name, parent);
		root.Name = name;
		root.MakeRect().Stretch();
		root.ToFront();
		return root;
	}

	static void StretchToParent(Node node)
	{
		node.MakeRect().Stretch();
		node.LocalPosition = default;
	}

	/// <summary>Replaces the current view with another one.</summary>
	public void SwitchView(string viewId, params object?[] paras)
	{
		if (isClosingView || !HasView(viewId))
			return;
		var wasMenuOpen = Win_MatchMenu.IsOpen;
		CloseAllWindow();
		isClosingView = true;
		DisposeCurrentView();
		if (viewId is MainView or ViewID.MatchView)
			ClearStack();
		isClosingView = false;

		CurrentVcs.Clear();
		changeCount++;
		(PreViewId, CurrentViewID, viewParas) = (CurrentViewID, viewId, paras);
		PreloadNext(viewId);
		OpenComponents(LoadView(viewId, out var pooled), pooled, paras, paras);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgViewSwitched));
		if (wasMenuOpen)
			Win_MatchMenu.Reopen();
	}

	/// <summary>
	/// Returns whether the view that should open next exists, and logs an error if it doesn't. Check this before closing the current view.
	/// Otherwise, the player would be stuck on an empty screen.
	/// </summary>
	static bool HasView(string viewId)
	{
		var path = ViewIdToViewPrefabPath(viewId);
		if (Assets.TryLoad<Node>(path) != null)
			return true;
		Log.Error($"No view \"{viewId}\"");
		return false;
	}

	void DisposeCurrentView()
	{
		var oldView = GetCurrentView;
		if (CurrentVcs.Count > 0 && !needCachedViews.Contains(CurrentViewID))
		{
			foreach (var vc in CurrentVcs.ToArray())
				Guard(vc, vc.OnClose);
			oldView?.Destroy();
		}
		else if (oldView != null)
		{
			foreach (var vc in CurrentVcs.ToArray())
				Guard(vc, vc.OnReleaseToPool);
			ObjectPool.Instance.Push(ViewIdToViewPrefabPath(CurrentViewID), oldView);
		}
	}

	/// <summary>Opens a view in front of the current one, so that the player can return to the current one later.</summary>
	public void OpenView(string viewId, params object?[] paras)
	{
		if (isClosingView || !HasView(viewId))
			return;
		if (viewId == MainView)
			ClearStack();
		if (windowRoot?.Child(CurrentViewName) is { } container)
			container.Active = false;
		CloseAllWindow();
		if (GetCurrentView is { } oldView)
		{
			oldView.Active = false;
			viewStack.Push(new(CurrentViewID, oldView));
		}

		CurrentVcs.Clear();
		changeCount++;
		(CurrentViewID, viewParas) = (viewId, paras);
		OpenComponents(LoadView(viewId, out var pooled), pooled, paras, []);
	}

	/// <summary>Closes the current view and returns to the previous one.</summary>
	public void GoBack(params object?[] paras)
	{
		if (viewStack.Count == 0)
			return;

		CloseAllWindow();
		foreach (var vc in CurrentVcs.ToArray())
			Guard(vc, vc.OnClose);
		GetCurrentView?.Destroy();

		var previousView = viewStack.Pop();
		previousView.ViewObj.Active = true;
		previousView.ViewObj.ToBack();
		CurrentVcs = [.. previousView.ViewObj.AllBelow<ViewComponetBase>()];
		changeCount++;
		foreach (var vc in CurrentVcs.ToArray())
			Guard(vc, () => vc.OnBack(paras));

		(CurrentViewID, viewParas) = (previousView.ViewId, []);
		if (windowRoot?.Child(CurrentViewName) is not { } container)
			return;
		container.Active = true;
		windows.Clear();
		// Ignore windows whose closing animation is still playing.
		windows.AddRange(container.AllBelow<UIWindowBase>().Where(w => w.WinParent == container && !w.Closed));
		changeCount++;
	}

	/// <summary>Closes the hidden views behind the current one, so that the player can no longer return to them.</summary>
	void ClearStack()
	{
		while (viewStack.TryPop(out var info))
		{
			foreach (var vc in info.ViewObj.AllBelow<ViewComponetBase>().ToArray())
				Guard(vc, vc.OnClose);
			info.ViewObj.Destroy();
		}
	}

	Node LoadView(string viewId, out bool pooled)
	{
		ClearOutdatedViews();
		var path = ViewIdToViewPrefabPath(viewId);
		pooled = ObjectPool.Instance.HaveCache(path);
		var view = ObjectPool.Instance.Pop(path)!;
		view.SetParent(viewRoot, keepWorldPose: false);
		view.Name = GetLastPart(viewId);
		StretchToParent(view);
		view.Active = true;
		view.ToBack();
		return view;
	}

	/// <summary>Destroys the cached match views when the game mode has changed, because each mode needs different components.</summary>
	void ClearOutdatedViews()
	{
		var mode = (Game.Instance.IsBeginner, Constants.LocalTest, DeveloperTools.TestsSkills);
		if (mode == cachedMode)
			return;
		cachedMode = mode;
		foreach (var viewId in needCachedViews)
			ObjectPool.Instance.Clear(ViewIdToViewPrefabPath(viewId));
	}

	void OpenComponents(Node view, bool pooled, object?[] paras, object?[] resumeParas)
	{
		var components = view.AllBelow<ViewComponetBase>().ToArray();
		CurrentVcs.AddRange(components);
		changeCount++;

		var unneededComponents = components.Where(vc => !IsNeeded(vc)).ToArray();
		CurrentVcs.RemoveAll(unneededComponents.Contains);
		foreach (var vc in unneededComponents)
			vc.Node.Destroy();

		foreach (var vc in components.Except(unneededComponents))
			if (!vc.Gone)
				Guard(vc, () =>
				{
					if (pooled)
						vc.OnResumeFromPool(resumeParas);
					else
						vc.OnOpen(paras);
				});
	}

	/// <summary>
	/// Returns whether the view currently needs the given component. For example, tutorial components are only needed until the player has
	/// completed the tutorial.
	/// </summary>
	static bool IsNeeded(ViewComponetBase vc) =>
		vc is ViewComponetGuideBase guide
			? Game.Instance.IsBeginner && !guide.GuideOver && guide.NeedInitial && !Constants.LocalTest
			: vc.NeedInitial;

	/// <summary>
	/// If this is set to true, the views of a match are reused instead of destroyed. Setting it to false has no effect. To stop reusing a
	/// view, call <see cref="RemoveNeedCacheView"/>.
	/// </summary>
	public bool NeedCacheView
	{
		get => needCacheView;
		set
		{
			needCacheView = value;
			if (!value)
				return;
			needCachedViews.Clear();
			needCachedViews.AddRange([ViewID.RoundPreviewView, ViewID.RoundResultView, ViewID.GameView7,
				ViewID.LocalLoopGameView7, ViewID.LocalLoopGameView8]);
		}
	}

	public void AddNeedCacheView(string viewId) => needCachedViews.Add(viewId);

	public void RemoveNeedCacheView(string viewId)
	{
		needCachedViews.Remove(viewId);
		ObjectPool.Instance.Clear(ViewIdToViewPrefabPath(viewId));
	}

	// Components of the current view

	/// <summary>Adds a component to the current view, from the template with this path.</summary>
	/// <param name="parent">The component's parent node, or null to fill the whole view</param>
	public T? AddVCInCurrentView<T>(string prefabPath, Node? parent, params object?[] paras) where T : ViewComponetBase =>
		AddToCurrentView<T>(ResourceManager.Instance.Load<Node>(prefabPath), prefabPath, parent, paras);

	/// <summary>Adds a component to the current view, from the template with the same name as the component's class.</summary>
	/// <param name="parent">The component's parent node, or null to fill the whole view</param>
	public T? AddVCInCurrentView<T>(Node? parent = null, params object?[] paras) where T : ViewComponetBase =>
		AddToCurrentView<T>(Assets.TryLoad<Node>($"{vcBasePath}/{typeof(T).Name}"), typeof(T).Name, parent, paras);

	T? AddToCurrentView<T>(Node? template, string name, Node? parent, object?[] paras) where T : ViewComponetBase
	{
		if ((parent ?? GetCurrentView) is not { } parentNode)
		{
			Log.Error($"No view to add {name} to");
			return null;
		}
		Node newNode;
		if (template != null)
			newNode = template.Copy(parentNode);
		else
		{
			// Some developer tools have no template. They only need an empty node.
			newNode = Node.Create(name, parentNode);
			newNode.Add(typeof(T));
		}
		if (parent == null)
		{
			StretchToParent(newNode);
			newNode.Active = true;
		}
		else
		{
			newNode.LocalScale = System.Numerics.Vector3.One;
			newNode.LocalPosition = default;
		}

		var components = newNode.AllBelow<ViewComponetBase>().ToArray();
		CurrentVcs.AddRange(components);
		changeCount++;
		foreach (var vc in components)
			Guard(vc, () => vc.OnOpen(paras));
		return newNode.AllBelow<T>().FirstOrDefault(t => IsVisible(t.Node));

		// Returns whether a node inside the new component is visible. Ignores the nodes above the component, because the whole view may still be
		// hidden.
		bool IsVisible(Node node) => node == newNode || (node.Active && node.Parent is { } above && IsVisible(above));
	}

	public void DestroyViewComponet(ViewComponetBase? component)
	{
		if (component.Live() is not { } live)
			return;
		Guard(live, live.OnClose);
		CurrentVcsRemove(live);
		live.Node.Destroy();
	}

	/// <summary>Destroys all components of a class in the current view.</summary>
	public void DestroyViewComponet<T>() where T : ViewComponetBase
	{
		foreach (var vc in CurrentVcs.ToArray().Reverse())
			if (vc.GetType() == typeof(T))
				DestroyViewComponet(vc);
	}

	public void CurrentVcsRemove(ViewComponetBase component)
	{
		CurrentVcs.Remove(component);
		changeCount++;
	}

	static void Guard(Component component, Action call)
	{
		try
		{
			call();
		}
		catch (Exception e)
		{
			Log.Error(e, $"{component.GetType().Name} on {component.Node?.Path}");
		}
	}
}
