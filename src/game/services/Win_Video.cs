using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A short film in the game's own looks: sights of the stadiums and a word of advice. Takes what happens when it was seen to
/// its end, and when it was closed before.
/// </summary>
public sealed class Win_Video : UIWindowBase
{
	/// <summary>The server lets a film count from the fifth second on.</summary>
	const float Length = 6;

	const int Stadiums = 6;
	const float Approach = 0.12f;

	Action? seen, left;
	Image? clock;
	float time;

	public override bool NeedAnimation => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		(seen, left) = (paras.Get<Action>(0), paras.Get<Action>(1));
		GiftHelper.Show(Node, "Picture", $"UI/Stadiums_Block/block_stadium_{Chance.Look.Next(1, Stadiums + 1):00}");
		this.SetText("TipText", VC_Load.LoadingTip());
		this.SetButton("CloseButton", null, CloseWindow);
		clock = Node.Get<Image>("Clock");
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		time += Clock.RealDelta;
		this.SetText("TimeText", Math.Max(0, MathF.Ceiling(Length - time)).ToString(CultureInfo.CurrentCulture));
		if (clock != null)
			clock.FillAmount = 1 - time / Length;
		if (Node.Find("Picture") is { } picture)
			picture.LocalScale = new(1 + Approach * time / Length);
		if (time < Length)
			return;
		left = null;
		CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		(time < Length ? left : seen)?.Invoke();
	}
}
