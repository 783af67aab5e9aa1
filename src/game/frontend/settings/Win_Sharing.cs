using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Two codes for friends to photograph, one for each kind of phone. A tap makes one large.</summary>
public sealed class Win_Sharing : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		var big = Node.Get<Image>("BigQRImage")!;
		big.Node.Active = false;
		this.SetButton("BGButton", null, () => big.Node.Active = false);
		foreach (var (name, file) in (ReadOnlySpan<(string, string)>)[("iOSButton", "ios"), ("AndroidButton", "android")])
		{
			var image = Node.Get<Image>(name)!;
			WindowStartCourtine(Fetch($"{VC_Load.BaseUrl}/images/{file}.png", image));
			this.SetButton(name, null, () =>
			{
				if (image.Sprite == null)
					return;
				big.Sprite = image.Sprite;
				big.Node.Active = true;
			});
		}
	}

	static IEnumerator Fetch(string address, Image into)
	{
		using var download = new Download(address);
		do
			yield return null;
		while (!download.Done());
		if (download.Body is { } picture)
			into.Sprite = CoordinateSysExt.ConvertToSprite(Pictures.Decode(picture));
		else
			Log.Error($"{address}: {download.Fault}");
	}
}
