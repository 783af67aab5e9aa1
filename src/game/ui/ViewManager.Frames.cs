using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

partial class ViewManager
{
	enum Kind { View, Widget, Window, Part }

	enum UIEvent { Message, LogicFrame, RenderedFrame, StateChanged }

	readonly Stack<List<(IUIBase Ui, Kind Kind)>> receiverPool = [];

	/// <summary>Counts how often a view, window or widget has opened or closed.</summary>
	int changeCount;

	/// <summary>Whether open screens may show outdated data.</summary>
	bool isStale;

	/// <summary>The time of the next regular update of all open views and windows, as a Unix timestamp in seconds.</summary>
	long nextStateCheck;

	/// <summary>Called once per logic frame.</summary>
	public void OnFixedUpdate() => Broadcast(UIEvent.LogicFrame, null);

	public void OnRenderUpdate()
	{
		Broadcast(UIEvent.RenderedFrame, null);
		NotifyStateChanged();
		HandleKeys();
	}

	/// <summary>Forwards a server message to all open views and windows.</summary>
	public void DispatchMsg(IMessage message)
	{
		HandleMessage(message);
		Broadcast(UIEvent.Message, message);
		isStale |= message is not (ClientInnerMsg or IGameCoreMessage or HeartBeatBack);
	}

	void NotifyStateChanged()
	{
		const int Minute = 60;
		var now = TimeHelper.utcNow;
		if (FrameManager.Instance.InBattle || !isStale && now < nextStateCheck && nextStateCheck <= now + Minute)
			return;
		// Update all open views and windows at every full minute. After a server message, also update them one second later, because an offer
		// that is just ending may only have expired by then.
		nextStateCheck = isStale ? now + 1 : (now / Minute + 1) * Minute;
		isStale = false;
		Broadcast(UIEvent.StateChanged, null);
	}

	// Calls a method of all open views and windows, even if the method opens or closes some of them.
	void Broadcast(UIEvent uiEvent, IMessage? message)
	{
		var receivers = receiverPool.TryPop(out var pooled) ? pooled : [];
		if (uiEvent == UIEvent.Message)
			for (var i = CurrentVcs.Count - 1; i >= 0; i--)
				if (CurrentVcs[i].Gone)
					CurrentVcs.RemoveAt(i);
				else
					receivers.Add((CurrentVcs[i], Kind.View));
		else
			foreach (var vc in CurrentVcs)
				receivers.Add((vc, Kind.View));
		foreach (var (_, parts) in widgets)
			foreach (var part in parts)
				receivers.Add((part, Kind.Widget));
		foreach (var window in windows)
			receivers.Add((window, Kind.Window));
		foreach (var (_, parts) in windowAttachedUi)
			foreach (var part in parts)
				receivers.Add((part, Kind.Part));

		var changesBefore = changeCount;
		foreach (var (ui, kind) in receivers)
			if (ui is not Component { Gone: true } && (changeCount == changesBefore || IsOpen(ui, kind)))
				try
				{
					Deliver(ui, kind, uiEvent, message);
				}
				catch (Exception e)
				{
					Fault.Report(e, $"{ui.GetType().Name}, {uiEvent} {message?.Descriptor.Name}");
				}
		receivers.Clear();
		receiverPool.Push(receivers);
	}

	static void Deliver(IUIBase ui, Kind kind, UIEvent uiEvent, IMessage? message)
	{
		if (uiEvent == UIEvent.Message)
			ui.ReciveMessage(message!);
		else if (uiEvent == UIEvent.StateChanged)
			ui.OnStateChanged();
		else if (kind == Kind.Widget && !((ViewComponetBase)ui).Actived)
			return;
		else if (uiEvent == UIEvent.LogicFrame)
			ui.OnFixedUpdate();
		else if (kind != Kind.View || ui is ViewComponetBase { initial: true, RenderUpdateToggle: true })
			ui.OnRenderUpdate();
	}

	bool IsOpen(IUIBase ui, Kind kind)
	{
		switch (kind)
		{
			case Kind.View:
				return CurrentVcs.Contains((ViewComponetBase)ui);
			case Kind.Window:
				return windows.Contains((UIWindowBase)ui);
			case Kind.Widget:
				foreach (var (_, parts) in widgets)
					if (parts.Contains((ViewComponetBase)ui))
						return true;
				return false;
			default:
				foreach (var (_, parts) in windowAttachedUi)
					if (parts.Contains(ui))
						return true;
				return false;
		}
	}
}
