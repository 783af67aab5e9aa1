using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Shows the game's own replacement for a rewarded video: a slide show of three images with a tip for players. Also shows test ads, which
/// have only one image.
/// </summary>
public sealed class Win_Video : UIWindowBase
{
	/// <summary>How long a video lasts, in seconds. Must be at least three, because the server otherwise refuses the reward.</summary>
	const float VideoLength = 6;

	/// <summary>How long a full-screen ad is shown before the player can close it, in seconds.</summary>
	const float InterstitialLength = 3;

	const int VideoCount = 4;

	/// <summary>
	/// How much an image of the slide show is enlarged while the video zooms or pans. For example, 0.1 makes it up to 10% larger than the
	/// screen.
	/// </summary>
	const float ZoomRange = 0.14f;

	/// <summary>The number of the most recent video, so that the next video is a different one.</summary>
	static int currentVideo;

	Action? onWatched, onClosedEarly;
	Image? clock;
	string[] images = [];
	int currentImage;
	float time;
	bool isInterstitial;

	float Length => isInterstitial ? InterstitialLength : VideoLength;

	public override bool EscKeyBack => !isInterstitial || time >= Length;

	public override bool NeedAnimation => false;

	public static void Open(Action onWatched, Action onClosedEarly,
		string? imagePath = null, string? text = null, bool isInterstitial = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_Video, [onWatched, onClosedEarly, imagePath, text, isInterstitial]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		(onWatched, onClosedEarly) = (paras.Get<Action>(0), paras.Get<Action>(1));
		isInterstitial = paras.Get<bool>(4);
		currentVideo = currentVideo % VideoCount + 1;
		images = paras.Get<string>(2) is { } imagePath
			? [imagePath]
			: [$"UI/ads/film-{currentVideo}-1", $"UI/ads/film-{currentVideo}-2", $"UI/ads/film-{currentVideo}-3"];
		currentImage = -1;
		this.SetText("TipText", paras.Get<string>(3) ?? VC_Load.LoadingTip());
		this.SetShown("CloseButton", !isInterstitial);
		this.SetButton("CloseButton", null, CloseWindow);
		clock = Node.Get<Image>("Clock");
		Animate();
	}

	/// <summary>Animates the images of the slide show: zooms in on the first one, pans across the second and zooms out of the third.</summary>
	void Animate()
	{
		if (Node.FindChildRecursive("Picture") is not { } picture)
			return;
		var progress = Math.Min(1, time / Length) * images.Length;
		var imageIndex = Math.Min((int)progress, images.Length - 1);
		if (imageIndex != currentImage)
		{
			currentImage = imageIndex;
			GiftHelper.Show(Node, "Picture", images[imageIndex]);
			picture.Get<Image>()?.SetNativeSize();
		}
		progress -= imageIndex;
		var coveringScale = UITools.CoveringScale(picture);
		picture.LocalScale = new(coveringScale * (1 + ZoomRange * (imageIndex switch { 0 => progress, 1 => 1, _ => 1 - progress })));
		picture.Rect!.AnchoredPosition = new(imageIndex == 1 ? ZoomRange * coveringScale * picture.Rect.Width * (0.5f - progress) : 0, 0);
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		time += Clock.RealDelta;
		// Keep the full-screen ad in front of other windows.
		if (isInterstitial)
			Node.ToFront();
		this.SetText("TimeText", Math.Max(0, MathF.Ceiling(Length - time)).ToString(CultureInfo.CurrentCulture));
		if (clock != null)
			clock.FillAmount = Math.Max(0, 1 - time / Length);
		Animate();
		if (time < Length)
			return;
		if (isInterstitial)
		{
			this.SetShown("CloseButton", true);
			this.SetText("TimeText", "");
			return;
		}
		onClosedEarly = null;
		CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		(time < Length ? onClosedEarly : onWatched)?.Invoke();
	}
}
