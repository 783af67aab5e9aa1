using System.Collections;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

partial class ViewManager
{
	/// <summary>All open windows, oldest first.</summary>
	readonly List<UIWindowBase> windows = [];

	/// <summary>The components inside each open window, by window id.</summary>
	readonly Dictionary<string, List<IUIBase>> windowAttachedUi = [];

	UIWindowBlock? windowEmptyBlock;

	public UIWindowBlock uiWindowBlock => windowEmptyBlock = windowEmptyBlock.Live() ?? MakeBlock();

	public int windowsCount => windows.Count;

	/// <summary>Returns whether a window is open. Must not allocate memory, because it's called in every frame of a match.</summary>
	public bool IsWindowOpen(string windowId)
	{
		foreach (var window in windows)
			if (window.WindowId == windowId)
				return true;
		return false;
	}

	/// <summary>Opens a window. If a window with the same id is already open, it's closed first.</summary>
	/// <param name="closeOther">Whether to close all other windows</param>
	public void OpenWindow(string windowId, object?[]? paras = null, bool closeOther = false)
	{
		paras ??= [];
		windowRoot!.ToFront();
		if (IsWindowOpen(windowId))
			CloseWindow(windowId);
		var container = windowRoot.Child(CurrentViewName) ?? MakeRoot(ViewRootPath, CurrentViewName, windowRoot);
		container.Active = true;

		var path = "UIPrefab/Window/" + windowId;
		if (!Assets.Exists(path) || ResourceManager.Instance.Load<Node>(path) is not { } template)
		{
			Log.Error($"are u sure window prefab path right?path is {path}");
			return;
		}
		var node = template.Copy(container);
		node.Active = true;
		if (node.Get<UIWindowBase>() is not { } window)
		{
			Log.Error($"your window script havent inherit from UIWindowBase  {node.Name}");
			return;
		}

		if (!windowAttachedUi.TryGetValue(windowId, out var parts))
			windowAttachedUi[windowId] = parts = [];
		parts.Clear();
		parts.AddRange(node.AllBelow<IUIBase>().Where(ui => ui != window));
		(window.WinParent, window.WindowId, window.OpenedWith) = (container, windowId, paras);
		if (closeOther)
			foreach (var other in windows.ToArray())
				if (other.WindowId != windowId)
					CloseWindow(other.WindowId);

		windows.Add(window);
		changeCount++;
		if (window.EnabledBlock)
			RefreshBlock();
		Guard(window, () => window.OnOpen(paras));
		foreach (var part in parts.ToArray())
			Guard((Component)part, () => part.OnOpen(paras));
	}

	/// <summary>Closes the newest window with an id.</summary>
	public void CloseWindow(string? windowId)
	{
		if (windowId == null)
		{
			Log.Error("[ViewManager] error closing window. Window id is null");
			return;
		}
		if (windows.RemoveAll(static w => w.Gone) > 0)
			changeCount++;
		// Ignore windows that are already closing, because a window's callback may try to close the window again.
		if (windows.FindLast(w => w.WindowId == windowId && !w.Closed) is not { } window)
			return;

		window.Closed = true;
		var parts = RemoveParts(windowId);
		Guard(window, window.OnClose);
		windows.Remove(window);
		changeCount++;
		foreach (var part in parts)
			Guard((Component)part, part.OnClose);
		if (windows.Count == 0)
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgReturnMain));

		var top = GetWindowRoot(window);
		if (window.NeedAnimation && !window.Gone)
			MonoHelper.StartRoutine(ZoomIn(window, top));
		else
		{
			RefreshBlock();
			top.Destroy();
		}
	}

	IUIBase[] RemoveParts(string windowId)
	{
		if (!windowAttachedUi.TryGetValue(windowId, out var parts))
			return [];
		IUIBase[] removedParts = [.. parts];
		parts.Clear();
		changeCount++;
		return removedParts;
	}

	static Node GetWindowRoot(UIWindowBase window)
	{
		var top = window.Node;
		while (top.Parent is { } parent && parent.Name != window.WinParent?.Name)
			top = parent;
		return top;
	}

	IEnumerator ZoomIn(UIWindowBase window, Node top)
	{
		top.GetOrAdd<CanvasGroup>().Interactable = false;
		window.Node.GetOrAdd<WindowController>().Play(WindowController.ZoomIn);
		RefreshBlock();
		yield return Wait.Seconds(UIWindowBase.ZoomInLength);
		top.Destroy();
	}

	/// <summary>Closes all windows, starting with the newest.</summary>
	public void CloseAllWindow()
	{
		foreach (var window in windows.ToArray().Reverse())
			CloseWindow(window.WindowId);
		if (windows.RemoveAll(static w => w.Gone) > 0)
			changeCount++;
	}

	/// <summary>Returns the window that is drawn in front of all others.</summary>
	public UIWindowBase? GetTopWindow()
	{
		UIWindowBase? top = null;
		foreach (var window in windows)
			if (!window.Gone && (top == null || window.Node.Index >= top.Node.Index))
				top = window;
		return top;
	}

	/// <summary>Lets the topmost window react to the Back key. Most windows close.</summary>
	public void CloseTopWindow()
	{
		if (GetTopWindow() is { EscKeyBack: true } top)
			top.OnBackKey();
	}

	/// <summary>Returns whether a UI element can't be clicked because it's behind a window.</summary>
	public bool IsCovered(Node target)
	{
		var ownWindow = target.GetAbove<UIWindowBase>();
		return windows.FindLast(static w => w.EnabledBlock && !w.Gone) is { } top
			&& top != ownWindow && (ownWindow == null || ownWindow.Node.Index < top.Node.Index);
	}

	/// <summary>Returns an open window, or a component inside an open window, by its type.</summary>
	public T? TryGetWindow<T>() where T : class =>
		windows.OfType<T>().FirstOrDefault() ?? windowAttachedUi.Values.SelectMany(p => p).OfType<T>().FirstOrDefault();

	public void WindowDynamicRegister(string windowId, IUIBase ui)
	{
		if (!windowAttachedUi.TryGetValue(windowId, out var parts))
			windowAttachedUi[windowId] = parts = [];
		parts.Add(ui);
		changeCount++;
	}

	/// <summary>Shows a blurred image of the 3D scene as the background of the topmost window.</summary>
	public void SetWindowBlurBg() => uiWindowBlock.OpenBlur(Colour.White);

	UIWindowBlock MakeBlock()
	{
		var node = ResourceManager.Instance.Load<Node>("UIPrefab/Window/UIWindowEmptyBlock")?.Copy(windowRoot)
			?? Node.Create("UIWindowEmptyBlock", windowRoot);
		node.Active = false;
		return node.GetOrAdd<UIWindowBlock>();
	}

	/// <summary>The window that currently has the background.</summary>
	UIWindowBase? blockedWindow;

	/// <summary>Moves the dark background directly behind the topmost window that blocks input.</summary>
	void RefreshBlock()
	{
		if (windows.FindLast(static w => w.EnabledBlock && !w.Gone) is not { } window)
		{
			windowEmptyBlock.Live()?.Close();
			return;
		}
		var block = uiWindowBlock;
		if (blockedWindow.Live() is { BlurBg: true, NeedAnimation: false, Closed: false } page && page != window)
			block.KeepBackground(page.Node);
		blockedWindow = window;
		block.SetClickAction(window.ClickAction);
		block.PressAction = window.PressAction;
		block.Node.SetParent(window.Node.Parent, keepWorldPose: false);
		block.Node.ToFront();
		block.Node.Index = window.Node.Index;
		if (window.BlurBg)
			block.OpenBlur(window.BgColor);
		else if (window.BgTexture != null)
			block.Open(window.BgColor, window.BgTexture);
		else
			block.Open(window.BgColor);
	}
}
