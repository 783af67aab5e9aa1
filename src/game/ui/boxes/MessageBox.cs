using System.Numerics;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Two boxes right on the canvas that need no view, for example while the game loads.</summary>
public static class MessageBox
{
	static Node? alertPanel, confirmPanel;
	static Sprite? defaultConfirmSprite, defaultCancleSprite;

	public static bool IsOpen => alertPanel.Live() is { Active: true } || confirmPanel.Live() is { Active: true };

	/// <summary>One box for all alerts: a newer one takes the place of the one that shows.</summary>
	public static void ShowAlertBox(string message, string title = "", bool showOk = true, Action? onFinished = null)
	{
		if ((alertPanel = Box(alertPanel, "AlertBox")) is not { } box)
			return;
		box.SetText("title", title, show: false);
		box.SetText("message", message);
		Show(box);
		if (box.Get<Button>("alertBtn") is not { } button)
			return;
		button.Node.Active = showOk;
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

	/// <param name="confirmSpritePath">empty for the usual picture</param>
	/// <param name="onFinished">without it the keys stay as they were</param>
	public static void ShowConfirmBox(string message, string title, bool showTitle, string okStr, string cancleStr, string confirmSpritePath, string cancleSpritePath, Action<bool>? onFinished)
	{
		var known = confirmPanel.Live();
		if ((confirmPanel = Box(known, "ConfirmBox")) is not { } box)
			return;
		var (confirm, cancel) = (box.Get<Button>("confirmBtn"), box.Get<Button>("cancelBtn"));
		if (known == null)
			(defaultConfirmSprite, defaultCancleSprite) = (confirm?.Get<Image>()?.Sprite, cancel?.Get<Image>()?.Sprite);
		box.SetText("confirmTitle", title, showTitle);
		box.SetText("conmessage", message);
		Show(box);
		if (onFinished == null)
			return;
		SetKey(confirm, okStr, confirmSpritePath, defaultConfirmSprite, true);
		SetKey(cancel, cancleStr, cancleSpritePath, defaultCancleSprite, false);

		void SetKey(Button? key, string text, string path, Sprite? usual, bool answer)
		{
			if (key == null)
				return;
			if (key.Get<Image>() is { } image)
				image.Sprite = path.Length > 0 ? Assets.Load<Sprite>(path) : usual;
			key.Node.SetText("Text", text);
			key.SetClick(() =>
			{
				confirm?.RemoveAllListeners();
				cancel?.RemoveAllListeners();
				CoordinateSysExt.ShrinkDisable(box);
				onFinished(answer);
			});
		}
	}

	// A lost connection clears the canvas, boxes included.
	static Node? Box(Node? known, string name)
	{
		if (known.Live() is { } box)
			return box;
		if (World.Find("Canvas") is not { } canvas || ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/" + name) is not { } template)
		{
			Log.Error($"{name} cannot be shown");
			return null;
		}
		box = template.Copy(canvas);
		box.Name = name;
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
