using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Shows a QR code that a friend can scan to download the game.</summary>
public sealed class Win_Sharing : UIWindowBase
{
	static readonly string[] files = ["ios", "android"];

	readonly Sprite?[] codes = new Sprite?[files.Length];
	int shown;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("OtherButton", null, () => Show((shown + 1) % files.Length));
		for (var i = 0; i < files.Length; i++)
			WindowStartCourtine(Fetch($"{VC_Load.BaseUrl}/images/{files[i]}.png", i));
	}

	/// <summary>Shows the QR code for iOS or Android.</summary>
	void Show(int code)
	{
		shown = code;
		Node.Get<Image>("Code")!.Sprite = codes[code] ?? codes.FirstOrDefault(static c => c != null);
	}

	IEnumerator Fetch(string address, int code)
	{
		using var download = new Download(address);
		do
			yield return null;
		while (!download.Poll());
		if (download.Body is { } picture)
		{
			codes[code] = CoordinateSysExt.ConvertToSprite(Bitmaps.Decode(picture));
			Show(shown);
		}
		else
			Log.Error($"Can't download {address}: {download.Fault}");
	}
}
