using System.Numerics;

namespace Engine;

/// <summary>
/// A dropdown list. While it's open, its list is attached to the canvas, so that other widgets can't cover or clip the list.
/// </summary>
public sealed class Dropdown : Control, IPointerClick, ICanvasEffect
{
	/// <summary>The minimum distance between the open list and the edge of the screen, in canvas units.</summary>
	const float ScreenMargin = 24;

	int value;
	Node? overlay;

	/// <summary>The dropdown whose list is currently open, or null if there is none.</summary>
	public static Dropdown? Opened { get; private set; }

	public event Action<int>? Changed;

	public string[] Options
	{
		get;
		set
		{
			field = value;
			Close();
			Value = this.value;
		}
	} = [];

	/// <summary>The template of the list. Its scroll view must contain one toggle, which is copied for each row.</summary>
	public Node? List { get; set; }

	/// <summary>
	/// The maximum number of visible rows in the open list. It isn't a whole number, because a half-visible row shows the player that the list
	/// can be scrolled.
	/// </summary>
	public float MaxVisibleRows { get; set; } = 6.5f;

	public int Value
	{
		get => value;
		set
		{
			var before = this.value;
			this.value = Math.Clamp(value, 0, Math.Max(0, Options.Length - 1));
			ShowState();
			if (this.value != before)
				Changed?.Invoke(this.value);
		}
	}

	public void RemoveAllListeners() => Changed = null;

	protected override void ShowParts()
	{
		if (Node.GetBelow<Text>() is { } caption)
			caption.Value = Options.ElementAtOrDefault(value) ?? "";
	}

	void ICanvasEffect.Begin(CanvasPainter painter) => Dim(painter);

	public void PointerClick(PointerEvent e) => Open();

	public void Open()
	{
		if (!Interactable || List == null || Options.Length == 0 || Canvas.Main is not { } canvas)
			return;
		Opened?.Close();
		Opened = this;
		overlay = Node.Create("DropdownCover", canvas.Node);
		overlay.MakeRect().Stretch();
		var background = Node.Create("Beside", overlay);
		background.MakeRect().Stretch();
		background.Add<Image>().RaycastTarget = true;
		var button = background.Add<Button>();
		button.Shrink = 1;
		button.Clicked += Close;

		var list = List.Copy(overlay);
		var scroll = list.GetBelow<ScrollRect>()!;
		var selectedRow = CreateRows(scroll.Content!);
		PositionList();
		scroll.Offset = new(0, Math.Clamp(-selectedRow.AnchoredPosition.Y - scroll.Node.Rect!.Height / 2, 0, scroll.MaxOffset.Y));
		var fade = list.GetOrAdd<CanvasGroup>();
		fade.Alpha = 0;
		Tween.Fade(fade, 1, 0.12f).InRealTime();
		Screen.Resized += PositionList;
	}

	/// <returns>The row of the selected option</returns>
	UIRect CreateRows(Node content)
	{
		var rowTemplate = content.Children[0];
		for (var i = 0; i < Options.Length; i++)
		{
			var (index, row) = (i, rowTemplate.Copy(content));
			row.Name = $"Option{i}";
			row.GetBelow<Text>()!.Value = Options[i];
			var toggle = row.Get<Toggle>()!;
			toggle.IsOn = i == value;
			toggle.Changed += _ =>
			{
				Close();
				Value = index;
			};
		}
		rowTemplate.Destroy();
		content.Rect!.Arrange();
		return content.Children[value].Rect!;
	}

	// Open the list below the dropdown. If the list doesn't fit there, use the side with more space. Keep the list inside the screen.
	void PositionList()
	{
		if (overlay.Live()?.GetBelow<ScrollRect>() is not { } scroll)
			return;
		var list = overlay!.Children[^1].Rect!;
		var (corners, screen) = (Node.Rect!.WorldCorners(), overlay.Rect!);
		Vector3 low = overlay.ToLocal(corners[0]), high = overlay.ToLocal(corners[2]);
		var border = list.Height - scroll.Node.Rect!.Height;
		var preferredHeight = border + scroll.Content!.Rect!.Height * MathF.Min(1, MaxVisibleRows / Options.Length);
		var (below, above) = (low.Y - screen.Min.Y - ScreenMargin, screen.Max.Y - high.Y - ScreenMargin);
		var opensDown = below >= preferredHeight || below >= above;
		list.Pivot = new(0.5f, opensDown ? 1 : 0);
		list.Size = new(MathF.Max(list.Width, high.X - low.X), MathF.Min(preferredHeight, opensDown ? below : above));
		var maxX = MathF.Max(0, screen.Max.X - ScreenMargin - list.Width / 2);
		list.AnchoredPosition = new(Math.Clamp((low.X + high.X) / 2, -maxX, maxX), opensDown ? low.Y : high.Y);
	}

	public void Close()
	{
		if (Opened != this)
			return;
		Screen.Resized -= PositionList;
		overlay?.Destroy();
		(Opened, overlay) = (null, null);
	}

	protected internal override void OnUpdate()
	{
		if (Opened == this && (!Interactable || overlay!.Gone || Keys.Consume("Escape")))
			Close();
	}

	protected internal override void OnDisabled()
	{
		Close();
		base.OnDisabled();
	}
}
