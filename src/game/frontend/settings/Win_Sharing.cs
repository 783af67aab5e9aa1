/*
 * Downloads both QR codes in parallel and shows one at a time. Each Fetch coroutine stores its
 * picture at the index of its name in the list of files, and the button switches between the
 * indices.
 */
using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Shows a QR code that a friend can scan to download the game.</summary>
public sealed class Win_Sharing : UIWindowBase
{
	static readonly string[] files = ["ios", "android"];

	readonly Sprite?[] qrCodes = new Sprite?[files.Length];
	int shownIndex;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("OtherButton", null, () => Show((shownIndex + 1) % files.Length));
		for (var i = 0; i < files.Length; i++)
			WindowStartCourtine(Fetch($"{VC_Load.BaseUrl}/images/{files[i]}.png", i));
	}

	/// <summary>Shows the QR code for iOS or Android.</summary>
	void Show(int index)
	{
		shownIndex = index;
		// Until the chosen code has arrived, shows the other one if it is loaded, or no picture.
		Node.Get<Image>("Code")!.Sprite = qrCodes[index] ?? qrCodes.FirstOrDefault(static c => c != null);
	}

	IEnumerator Fetch(string address, int index)
	{
		using var download = new Download(address);
		do
			yield return null;
		while (!download.Poll());
		if (download.Body is { } image)
		{
			qrCodes[index] = CoordinateSysExt.ConvertToSprite(Bitmaps.Decode(image));
			// Redraws the player's current choice and not this download's index, so a late
			// download doesn't switch the picture.
			Show(shownIndex);
		}
		else
			Log.Error($"Can't download {address}: {download.Fault}");
	}
}
