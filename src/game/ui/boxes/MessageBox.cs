using System.Numerics;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>A message right on the canvas that needs no view, for example while the game loads.</summary>
public static class MessageBox
{
	static Node? alertPanel;

	public static bool IsOpen => alertPanel.Live() is { Active: true };

	/// <summary>The key that closes the box; none while it may not be closed.</summary>
	public static Button? CloseButton => IsOpen && alertPanel!.Get<Button>("alertBtn") is { Node.Active: true } key ? key : null;

	/// <summary>One box for all alerts: a newer one takes the place of the one that shows.</summary>
	public static void ShowAlertBox(string message, bool showOk = true, Action? onFinished = null, string keyId = Texts.Ok)
	{
		if ((alertPanel = GetOrCreateBox()) is not { } box)
			return;
		box.SetText("message", message);
		Show(box);
		if (box.Get<Button>("alertBtn") is not { } button)
			return;
		button.Node.Active = showOk;
		button.Label!.Value = TextManager.Instance[keyId];
		button.SetClick(() =>
		{
			button.RemoveAllListeners();
			CoordinateSysExt.ShrinkDisable(box);
			// The answer may bring the next alert, which then takes the box over.
			onFinished?.Invoke();
		});
	}

	public static void CloseAlertBox()
	{
		if (alertPanel.Live() is not { } box)
			return;
		box.Active = false;
		box.Get<Button>("alertBtn")?.RemoveAllListeners();
	}

	// A lost connection clears the canvas, this box included.
	static Node? GetOrCreateBox()
	{
		const string Name = "AlertBox";
		if (alertPanel.Live() is { } box)
			return box;
		if (World.Find("Canvas") is not { } canvas || ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/" + Name) is not { } template)
		{
			Log.Error($"Can't show {Name}");
			return null;
		}
		box = template.Copy(canvas);
		box.Name = Name;
		box.MakeRect().Stretch();
		return box;
	}

	static void Show(Node box)
	{
		Tween.KillAll(box);
		box.LocalScale = Vector3.One;
		box.Active = true;
		box.ToFront();
		box.Get<BoxShow>()?.Play();
	}
}
