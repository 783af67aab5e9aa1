using System.ComponentModel;
using System.Diagnostics;
using Base;
using Engine;
using Raylib_cs;
using ZT4.Client;

namespace Desktop;

/// <summary>Gives the game access to the system's clipboard, the web browser and full-screen mode.</summary>
sealed class DesktopShell : Shell
{
	public override string Clipboard
	{
		get => Raylib.GetClipboardText_() ?? "";
		set => Raylib.SetClipboardText(value);
	}

	public override bool FullScreen
	{
		get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
		set
		{
			if (value != FullScreen)
				Raylib.ToggleBorderlessWindowed();
			SavedSettings.Set(Archive.FullScreen, value ? 1 : 0);
		}
	}

	/// <summary>Switches to full-screen mode if the player used it in the last session.</summary>
	public void RestoreFullScreen()
	{
		if (SavedSettings.GetInt(Archive.FullScreen) == 1)
			FullScreen = true;
	}

	/// <summary>A notification at the start of the window title, which is also visible in the taskbar.</summary>
	public override string Notice
	{
		get => base.Notice;
		set
		{
			if (value == base.Notice)
				return;
			base.Notice = value;
			Raylib.SetWindowTitle(value.Length > 0 ? $"{value} – {Device.ProductName}" : Device.ProductName);
		}
	}

	public override void Open(Uri address)
	{
		base.Open(address);
		try
		{
			Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose();
		}
		catch (Win32Exception e)
		{
			Log.Warn($"Can't open {address}: {e.Message}");
		}
	}
}
