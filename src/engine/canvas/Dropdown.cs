namespace Engine;

/// <summary>One of several words; the list opens below it.</summary>
public sealed class Dropdown : Component, INeedRect, IPointerClick
{
	int value;

	public event Action<int>? Changed;

	public List<string> Options { get; } = [];

	public Text? Caption { get; set; }

	/// <summary>The list, hidden until it opens; its first child is the pattern of a row.</summary>
	public Node? List { get; set; }

	public int Value
	{
		get => value;
		set
		{
			var next = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
			var changed = next != this.value;
			this.value = next;
			if (Caption != null && next < Options.Count)
				Caption.Value = Options[next];
			if (changed)
				Changed?.Invoke(next);
		}
	}

	public void RemoveAllListeners() => Changed = null;

	protected internal override void OnCreated()
	{
		if (List != null)
			List.Active = false;
	}

	public void PointerClick(PointerEvent e)
	{
		if (List is not { Children: [var pattern, ..] })
			return;
		if (List.Active)
		{
			List.Active = false;
			return;
		}
		foreach (var old in List.Children.Skip(1).ToArray())
			old.Destroy();
		pattern.Active = false;
		for (var i = 0; i < Options.Count; i++)
		{
			var index = i;
			var row = pattern.Copy(List);
			row.Active = true;
			if (row.GetBelow<Text>() is { } text)
				text.Value = Options[i];
			row.GetOrAdd<Button>().Clicked += () =>
			{
				List.Active = false;
				Value = index;
			};
		}
		List.Active = true;
	}
}
