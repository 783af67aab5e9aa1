using System.Numerics;

namespace Engine;

/// <summary>
/// The rectangle of a node on the canvas. Anchors are relative to the size of the parent, and the pivot is relative to the size of the
/// node. The y axis points up.
/// </summary>
public sealed class UIRect : Component
{
	Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, sizeDelta = new(100), size;
	Vector3 zOffset;
	bool arranged, arranging;

	internal bool Resolved { get; private set; }

	public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }

	public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }

	public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

	/// <summary>The position of the node's pivot relative to its anchors, in canvas units.</summary>
	public Vector2 AnchoredPosition
	{
		get
		{
			// Run the parent's layout first, because it may not have positioned this node yet.
			if (Node is { InWorld: true })
				Resolve();
			return anchoredPosition;
		}
		set
		{
			if (anchoredPosition == value)
				return;
			anchoredPosition = value;
			// Moving a node doesn't change the layout of its content, so don't mark this layout as outdated. This makes scrolling much faster.
			Node?.MarkDirty();
			if (Node != null && Parent is { arranging: false, HasLayout: true } parent)
				parent.ContentChanged();
		}
	}

	/// <summary>
	/// The size of the rectangle, minus the size of the area between its anchors. If both anchors are the same point, this is the size of the
	/// rectangle.
	/// </summary>
	public Vector2 SizeDelta { get => sizeDelta; set => Set(ref sizeDelta, value); }

	/// <summary>The size of the rectangle, in canvas units.</summary>
	[NoCopy]
	public Vector2 Size
	{
		get
		{
			Arrange();
			Resolve();
			return size;
		}
		set => SizeDelta = value - (anchorMax - anchorMin) * ParentSize;
	}

	[NoCopy]
	public float Width { get => Size.X; set => Size = new(value, Size.Y); }

	[NoCopy]
	public float Height { get => Size.Y; set => Size = new(Size.X, value); }

	/// <summary>The lower left corner, relative to the pivot.</summary>
	public Vector2 Min => -pivot * Size;

	public Vector2 Max => Min + Size;

	/// <summary>
	/// The node's scale in its template. Layouts use this value instead of the current scale, so that scale animations don't move neighbouring
	/// widgets.
	/// </summary>
	internal Vector2 TemplateScale { get; private set; } = Vector2.One;

	protected internal override void OnCreated() => TemplateScale = Node.LocalScale.AsVector2();

	public UIRect? Parent => Node.Parent?.Rect;

	Vector2 ParentSize => Parent?.Size ?? Vector2.Zero;

	void Set(ref Vector2 field, Vector2 value)
	{
		if (field == value)
			return;
		field = value;
		Changed();
	}

	void Changed()
	{
		if (Node == null)
			return;
		ContentChanged();
		Node.MarkDirty();
		if (Parent is { arranging: false } parent)
			parent.ContentChanged();
	}

	/// <summary>Resizes the rectangle to fill its parent.</summary>
	public void Stretch()
	{
		(anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta) = (Vector2.Zero, Vector2.One, new(0.5f), Vector2.Zero, Vector2.Zero);
		Node.LocalScale = Vector3.One;
		Changed();
	}

	/// <summary>Marks the layouts of this node and its parents as outdated. Call this when children were added, removed or resized.</summary>
	public void ContentChanged()
	{
		if (arranging || !arranged && !Resolved)
			return;
		arranged = false;
		Node.MarkDirty();
		if (Parent is { arranging: false } parent && (parent.HasLayout || HasLayout))
			parent.ContentChanged();
	}

	bool HasLayout => Node.ComponentList.Exists(static c => c is ILayout && c.Enabled);

	/// <summary>Runs the layouts of this node now if they are outdated.</summary>
	public void Arrange()
	{
		if (arranging)
			return;
		// Run the parent's layout first, because it may resize this node.
		Resolve();
		if (arranged)
			return;
		arranging = true;
		if (Node.Get<ContentFitter>() is { Enabled: true } fitter)
			fitter.Arrange(this);
		for (var i = 0; i < Node.ComponentList.Count; i++)
			if (Node.ComponentList[i] is { Enabled: true } and ILayout layout and not ContentFitter)
				layout.Arrange(this);
		Resolve();
		arranging = false;
		arranged = true;
	}

	/// <summary>The preferred size of the node's content. If several components have a preferred size, the largest is used.</summary>
	public Vector2 Preferred
	{
		get
		{
			var preferred = Vector2.Zero;
			foreach (var component in Node.ComponentList)
				if (component is ILayout layout && component.Enabled)
					preferred = Vector2.Max(preferred, layout.Preferred(this));
			return preferred;
		}
	}

	internal void Invalidate() => Resolved = false;

	internal void Resolve()
	{
		if (Resolved || Node == null)
			return;

		var parent = Parent;
		var (parentSize, before) = (parent?.Size ?? Vector2.Zero, size);
		Resolved = true;
		size = sizeDelta + (anchorMax - anchorMin) * parentSize;
		arranged &= size == before;
		var anchor = anchorMin + (anchorMax - anchorMin) * pivot;
		Node.SetSolvedPosition(new(anchoredPosition + (anchor - (parent?.pivot ?? anchor)) * parentSize, zOffset.Z));
	}

	/// <summary>Moves the node, so that its pivot is at a position in the parent's local coordinates.</summary>
	internal void MoveTo(Vector3 local)
	{
		zOffset = new(0, 0, local.Z);
		var parent = Parent;
		var anchor = anchorMin + (anchorMax - anchorMin) * pivot;
		var at = new Vector2(local.X, local.Y) - (parent == null ? Vector2.Zero : (anchor - parent.pivot) * parent.Size);
		anchoredPosition = at;
		Node.MarkDirty();
	}

	/// <summary>Returns the corners of the rectangle in world coordinates: lower left, upper left, upper right, lower right.</summary>
	public Vector3[] WorldCorners()
	{
		Vector2 low = Min, high = Max;
		var matrix = Node.Matrix;
		return [
			Vector3.Transform(new(low, 0), matrix), Vector3.Transform(new(low.X, high.Y, 0), matrix),
			Vector3.Transform(new(high, 0), matrix), Vector3.Transform(new(high.X, low.Y, 0), matrix),
		];
	}

	/// <summary>Whether the rectangle contains a point on the canvas plane, given in world coordinates.</summary>
	public bool Contains(Vector3 world)
	{
		// If the scale is 0, the node is invisible, so the point can't be inside it.
		if (!Matrix4x4.Invert(Node.Matrix, out var toLocal))
			return false;
		var p = Vector3.Transform(world, toLocal);
		Vector2 low = Min, high = Max;
		return p.X >= low.X && p.X <= high.X && p.Y >= low.Y && p.Y <= high.Y;
	}
}
