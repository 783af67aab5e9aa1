using System.Numerics;

namespace Engine;

/// <summary>
/// A node's rectangle on the canvas: anchors as shares of the parent, pivot as a share of its own size, y up.
/// Size and place are worked out when somebody reads them.
/// </summary>
public sealed class UIRect : Component
{
	Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchored, sizeDelta = new(100), size;
	Vector3 depth;
	bool arranged, arranging;

	internal bool Resolved { get; private set; }

	public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }

	public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }

	public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

	/// <summary>From the anchors' middle (weighed by the pivot) to the pivot.</summary>
	public Vector2 AnchoredPosition
	{
		get
		{
			// The parent's layout may still owe it a place.
			if (Node is { InWorld: true })
				Resolve();
			return anchored;
		}
		set
		{
			if (anchored == value)
				return;
			anchored = value;
			// Its own layout stands as it is, which spares a scrolled content all that work.
			Node?.MarkDirty();
			if (Node != null && Parent is { arranging: false, HasLayout: true } parent)
				parent.ContentChanged();
		}
	}

	/// <summary>The size itself where the anchors meet, else what it adds to the room between them.</summary>
	public Vector2 SizeDelta { get => sizeDelta; set => Set(ref sizeDelta, value); }

	/// <summary>Width and height in canvas units.</summary>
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

	/// <summary>Lower left corner, seen from the pivot.</summary>
	public Vector2 Min => -pivot * Size;

	public Vector2 Max => Min + Size;

	/// <summary>The scale that its template gave it. Layouts count this one, so that what pops up or is pressed moves no neighbour.</summary>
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

	/// <summary>Fills the parent.</summary>
	public void Stretch()
	{
		(anchorMin, anchorMax, pivot, anchored, sizeDelta) = (Vector2.Zero, Vector2.One, new(0.5f), Vector2.Zero, Vector2.Zero);
		Node.LocalScale = Vector3.One;
		Changed();
	}

	/// <summary>Children came, went or changed their size: layouts here and above work again when next asked.</summary>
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

	/// <summary>Lets the layouts of this node place its children now.</summary>
	public void Arrange()
	{
		if (arranging)
			return;
		// The parent's layout comes first, and a new size makes this one's work again.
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

	/// <summary>What its content would like, the larger of all that have a say.</summary>
	public Vector2 Preferred
	{
		get
		{
			var wish = Vector2.Zero;
			foreach (var component in Node.ComponentList)
				if (component is ILayout layout && component.Enabled)
					wish = Vector2.Max(wish, layout.Preferred(this));
			return wish;
		}
	}

	internal void Invalidate() => Resolved = false;

	internal void Resolve()
	{
		if (Resolved || Node == null)
			return;

		var parent = Parent;
		var (room, before) = (parent?.Size ?? Vector2.Zero, size);
		Resolved = true;
		size = sizeDelta + (anchorMax - anchorMin) * room;
		arranged &= size == before;
		var anchor = anchorMin + (anchorMax - anchorMin) * pivot;
		Node.SetSolvedPosition(new(anchored + (anchor - (parent?.pivot ?? anchor)) * room, depth.Z));
	}

	/// <summary>Sets the anchored position so that the pivot stands at a place in the parent's space.</summary>
	internal void PlaceAt(Vector3 local)
	{
		depth = new(0, 0, local.Z);
		var parent = Parent;
		var anchor = anchorMin + (anchorMax - anchorMin) * pivot;
		var at = new Vector2(local.X, local.Y) - (parent == null ? Vector2.Zero : (anchor - parent.pivot) * parent.Size);
		anchored = at;
		Node.MarkDirty();
	}

	/// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
	public Vector3[] WorldCorners()
	{
		Vector2 low = Min, high = Max;
		var matrix = Node.Matrix;
		return [
			Vector3.Transform(new(low, 0), matrix), Vector3.Transform(new(low.X, high.Y, 0), matrix),
			Vector3.Transform(new(high, 0), matrix), Vector3.Transform(new(high.X, low.Y, 0), matrix),
		];
	}

	/// <summary>Whether a point of the world's canvas plane lies in it.</summary>
	public bool Contains(Vector3 world)
	{
		// What is hidden by a scale of 0 holds no point.
		if (!Matrix4x4.Invert(Node.Matrix, out var back))
			return false;
		var p = Vector3.Transform(world, back);
		Vector2 low = Min, high = Max;
		return p.X >= low.X && p.X <= high.X && p.Y >= low.Y && p.Y <= high.Y;
	}
}
