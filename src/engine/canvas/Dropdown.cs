using System.Numerics;

namespace Engine;

/// <summary>One of several words. Its list opens right on the canvas, so that nothing covers or cuts it.</summary>
public sealed class Dropdown : Control, IPointerClick, ICanvasEffect
{
	/// <summary>Canvas units that the list keeps from the screen's edge.</summary>
	const float Edge = 24;

	int value;
	Node? cover;

	/// <summary>The one whose list shows. It takes the back key.</summary>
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

	/// <summary>The template of the list: a scroll view whose content holds one toggle, the pattern of a row.</summary>
	public Node? List { get; set; }

	/// <summary>A longer list scrolls. Half a row shows that there is more.</summary>
	public float MostRows { get; set; } = 6.5f;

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
		cover = Node.Create("DropdownCover", canvas.Node);
		cover.MakeRect().Stretch();
		var beside = Node.Create("Beside", cover);
		beside.MakeRect().Stretch();
		beside.Add<Image>().RaycastTarget = true;
		var button = beside.Add<Button>();
		button.Shrink = 1;
		button.Clicked += Close;

		var list = List.Copy(cover);
		var scroll = list.GetBelow<ScrollRect>()!;
		var chosen = Fill(scroll.Content!);
		Place();
		scroll.Offset = new(0, Math.Clamp(-chosen.AnchoredPosition.Y - scroll.Node.Rect!.Height / 2, 0, scroll.Room.Y));
		var fade = list.GetOrAdd<CanvasGroup>();
		fade.Alpha = 0;
		Tween.Fade(fade, 1, 0.12f).InRealTime();
		Screen.Resized += Place;
	}

	/// <returns>the row of the present value</returns>
	UIRect Fill(Node content)
	{
		var pattern = content.Children[0];
		for (var i = 0; i < Options.Length; i++)
		{
			var (index, row) = (i, pattern.Copy(content));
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
		pattern.Destroy();
		content.Rect!.Arrange();
		return content.Children[value].Rect!;
	}

	// Below it, or above where there is more room; never over the screen's edge.
	void Place()
	{
		if (cover.Live()?.GetBelow<ScrollRect>() is not { } scroll)
			return;
		var list = cover!.Children[^1].Rect!;
		var (corners, screen) = (Node.Rect!.WorldCorners(), cover.Rect!);
		Vector3 low = cover.ToLocal(corners[0]), high = cover.ToLocal(corners[2]);
		var frame = list.Height - scroll.Node.Rect!.Height;
		var wanted = frame + scroll.Content!.Rect!.Height * MathF.Min(1, MostRows / Options.Length);
		var (below, above) = (low.Y - screen.Min.Y - Edge, screen.Max.Y - high.Y - Edge);
		var down = below >= wanted || below >= above;
		list.Pivot = new(0.5f, down ? 1 : 0);
		list.Size = new(MathF.Max(list.Width, high.X - low.X), MathF.Min(wanted, down ? below : above));
		var reach = MathF.Max(0, screen.Max.X - Edge - list.Width / 2);
		list.AnchoredPosition = new(Math.Clamp((low.X + high.X) / 2, -reach, reach), down ? low.Y : high.Y);
	}

	public void Close()
	{
		if (Opened != this)
			return;
		Screen.Resized -= Place;
		cover?.Destroy();
		(Opened, cover) = (null, null);
	}

	protected internal override void OnUpdate()
	{
		if (Opened == this && (!Interactable || cover!.Gone || Keys.Consume("Escape")))
			Close();
	}

	protected internal override void OnDisabled()
	{
		Close();
		base.OnDisabled();
	}
}
