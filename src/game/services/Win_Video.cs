using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A short film in the game's own looks: sights of the stadiums and a word of advice. Takes what happens when it was seen to
/// its end, and when it was closed before; then, for something else to see, a picture, a word, and whether it is a full page, which
/// stays until the player closes it and can be closed after a while.
/// </summary>
public sealed class Win_Video : UIWindowBase
{
	/// <summary>The server lets a film count from the fifth second on.</summary>
	const float FilmLength = 6;

	/// <summary>Seconds until a full page can be closed.</summary>
	const float PageLength = 3;

	const int Stadiums = 6;

	/// <summary>By how much the picture grows until the end.</summary>
	const float Growth = 0.12f;

	Action? seen, left;
	Image? clock;
	float time;
	bool isPage;

	float Length => isPage ? PageLength : FilmLength;

	public override bool EscKeyBack => !isPage || time >= Length;

	public override bool NeedAnimation => false;

	public static void Open(Action seen, Action left, string? picture = null, string? text = null, bool isPage = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_Video, [seen, left, picture, text, isPage]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		(seen, left) = (paras.Get<Action>(0), paras.Get<Action>(1));
		isPage = paras.Get<bool>(4);
		GiftHelper.Show(Node, "Picture", paras.Get<string>(2) ?? $"UI/Stadiums_Block/block_stadium_{Chance.Look.Next(1, Stadiums + 1):00}");
		Node.Get<Image>("Picture")?.SetNativeSize();
		this.SetText("TipText", paras.Get<string>(3) ?? VC_Load.LoadingTip());
		this.SetShown("CloseButton", !isPage);
		this.SetButton("CloseButton", null, CloseWindow);
		clock = Node.Get<Image>("Clock");
		Approach();
	}

	void Approach()
	{
		if (Node.Find("Picture") is { } picture)
			picture.LocalScale = new(UITools.CoveringScale(picture) * (1 + Growth * time / Length));
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		time += Clock.RealDelta;
		this.SetText("TimeText", Math.Max(0, MathF.Ceiling(Length - time)).ToString(CultureInfo.CurrentCulture));
		if (clock != null)
			clock.FillAmount = Math.Max(0, 1 - time / Length);
		Approach();
		if (time < Length)
			return;
		if (isPage)
		{
			this.SetShown("CloseButton", true);
			this.SetText("TimeText", "");
			return;
		}
		left = null;
		CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		(time < Length ? left : seen)?.Invoke();
	}
}
