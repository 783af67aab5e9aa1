using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A short film in the game's own looks: three sights of a penalty and a word of advice. Takes what happens when it was seen to
/// its end, and when it was closed before; then, for something else to see, a picture, a word, and whether it is a full page, which
/// stays until the player closes it and can be closed after a while.
/// </summary>
public sealed class Win_Video : UIWindowBase
{
	/// <summary>The server lets a film count from the third second on, by when it has heard of the start.</summary>
	const float FilmLength = 6;

	/// <summary>Seconds until a full page can be closed.</summary>
	const float PageLength = 3;

	const int Films = 4;

	/// <summary>By how much a sight is larger than the screen at most: the room in which it moves.</summary>
	const float Room = 0.14f;

	/// <summary>The last one. The next is another.</summary>
	static int film;

	Action? seen, left;
	Image? clock;
	string[] sights = [];
	int shown;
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
		film = film % Films + 1;
		sights = paras.Get<string>(2) is { } picture ? [picture] : [$"UI/ads/film-{film}-1", $"UI/ads/film-{film}-2", $"UI/ads/film-{film}-3"];
		shown = -1;
		this.SetText("TipText", paras.Get<string>(3) ?? VC_Load.LoadingTip());
		this.SetShown("CloseButton", !isPage);
		this.SetButton("CloseButton", null, CloseWindow);
		clock = Node.Get<Image>("Clock");
		Move();
	}

	/// <summary>The eye goes closer to the first sight, along the second, and back from the third.</summary>
	void Move()
	{
		if (Node.FindChildRecursive("Picture") is not { } picture)
			return;
		var gone = Math.Min(1, time / Length) * sights.Length;
		var sight = Math.Min((int)gone, sights.Length - 1);
		if (sight != shown)
		{
			shown = sight;
			GiftHelper.Show(Node, "Picture", sights[sight]);
			picture.Get<Image>()?.SetNativeSize();
		}
		gone -= sight;
		var covering = UITools.CoveringScale(picture);
		picture.LocalScale = new(covering * (1 + Room * (sight switch { 0 => gone, 1 => 1, _ => 1 - gone })));
		picture.Rect!.AnchoredPosition = new(sight == 1 ? Room * covering * picture.Rect.Width * (0.5f - gone) : 0, 0);
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		time += Clock.RealDelta;
		// What opens meanwhile waits below a page for the clock.
		if (isPage)
			Node.ToFront();
		this.SetText("TimeText", Math.Max(0, MathF.Ceiling(Length - time)).ToString(CultureInfo.CurrentCulture));
		if (clock != null)
			clock.FillAmount = Math.Max(0, 1 - time / Length);
		Move();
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
