using System.Numerics;

namespace Engine;

/// <summary>
/// A thing in the scene: name, pose, children, components. The scene is left-handed: x right, y up, z towards the goal.
/// A node on a canvas also has a <see cref="Rect"/>, which works out its place.
/// </summary>
public sealed partial class Node
{
	readonly List<Node> children = [];
	readonly List<Component> components = [];
	Vector3 localPosition, localScale = Vector3.One;
	Quaternion localRotation = Quaternion.Identity, rotation;
	Matrix4x4 matrix;
	bool dirty = true, active = true;

	public string Name { get; set; }

	public string Tag { get; set; } = "Untagged";

	/// <summary>"Default" unless set; cameras choose what they draw by it.</summary>
	public string Layer { get; set; } = "Default";

	public Node? Parent { get; private set; }

	public IReadOnlyList<Node> Children => children;

	public IReadOnlyList<Component> Components => components;

	// Walking through these two makes no garbage.
	internal List<Node> ChildList => children;

	internal List<Component> ComponentList => components;

	/// <summary>True from the moment it was destroyed.</summary>
	public bool Gone { get; internal set; }

	/// <summary>Part of the running world, not of a template.</summary>
	public bool InWorld { get; internal set; }

	/// <summary>Its place on a canvas; null for things in space.</summary>
	public UIRect? Rect { get; private set; }

	public Node(string name = "Node") => Name = name;

	/// <summary>A node below a parent, or at the world's root.</summary>
	public static Node Create(string name, Node? parent = null)
	{
		var node = new Node(name);
		if (parent != null)
			node.SetParent(parent, keepWorldPose: false);
		else
			World.Add(node);
		return node;
	}

	public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

	public override string ToString() => Name;

	/// <summary>Its own switch; whether it counts depends on its parents too.</summary>
	public bool Active
	{
		get => active;
		set
		{
			if (active == value)
				return;
			active = value;
			Parent?.Rect?.ContentChanged();
			if (InWorld && Parent?.ActiveInTree != false)
				World.UpdateRunningTree(this);
		}
	}

	public bool ActiveInTree => active && !Gone && (Parent?.ActiveInTree ?? InWorld);

	// Pose

	public Vector3 LocalPosition
	{
		get
		{
			Rect?.Resolve();
			return localPosition;
		}
		set
		{
			if (Rect != null)
				Rect.PlaceAt(value);
			else if (localPosition != value)
			{
				RememberPose();
				localPosition = value;
				MarkDirty();
			}
		}
	}

	public Quaternion LocalRotation
	{
		get => localRotation;
		set
		{
			if (localRotation == value)
				return;
			RememberPose();
			localRotation = value;
			MarkDirty();
		}
	}

	/// <summary>Degrees; turned round z, then x, then y.</summary>
	public Vector3 LocalEuler
	{
		get => Rotations.ToEuler(localRotation);
		set => LocalRotation = Rotations.FromEuler(value);
	}

	public Vector3 LocalScale
	{
		get => localScale;
		set
		{
			if (localScale == value)
				return;
			RememberPose();
			localScale = value;
			MarkDirty();
		}
	}

	public Vector3 Position
	{
		get => Matrix.Translation;
		set => LocalPosition = Parent == null ? value : Parent.ToLocal(value);
	}

	public Quaternion Rotation
	{
		get
		{
			UpdateMatrix();
			return rotation;
		}
		set => LocalRotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
	}

	public Vector3 Euler
	{
		get => Rotations.ToEuler(Rotation);
		set => Rotation = Rotations.FromEuler(value);
	}

	/// <summary>Scale against the world, as far as one vector can say it.</summary>
	public Vector3 Scale => Parent == null ? localScale : localScale * Parent.Scale;

	public Vector3 Forward
	{
		get => Vector3.Transform(Vector3.UnitZ, Rotation);
		set => Rotation = Rotations.Look(value);
	}

	public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

	public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

	/// <summary>From its own space to the world's; vectors are rows.</summary>
	public Matrix4x4 Matrix
	{
		get
		{
			UpdateMatrix();
			return matrix;
		}
	}

	public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, Matrix);

	public Vector3 ToLocal(Vector3 world) => Matrix4x4.Invert(Matrix, out var back) ? Vector3.Transform(world, back) : Vector3.Zero;

	public void SetPose(Vector3 position, Quaternion rotation)
	{
		Position = position;
		Rotation = rotation;
	}

	/// <summary>Sets all three local values at once, as an animation does for each bone.</summary>
	public void SetLocalPose(Vector3 position, Quaternion rotation, Vector3 scale)
	{
		RememberPose();
		(localPosition, localRotation, localScale) = (position, rotation, scale);
		MarkDirty();
	}

	public void LookAt(Vector3 target)
	{
		if (target != Position)
			Rotation = Rotations.Look(target - Position);
	}

	internal void SetSolvedPosition(Vector3 position) => localPosition = position;

	void UpdateMatrix()
	{
		if (!dirty)
			return;

		Rect?.Resolve();
		dirty = false;
		matrix = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation) * Matrix4x4.CreateTranslation(localPosition);
		rotation = localRotation;
		if (Parent != null)
		{
			Parent.UpdateMatrix();
			matrix *= Parent.matrix;
			rotation = Parent.rotation * localRotation;
		}
	}

	/// <summary>Marks this node's and all its children's places as to be worked out again.</summary>
	internal void MarkDirty()
	{
		if (dirty && Rect is not { Resolved: true })
			return;
		dirty = true;
		Rect?.Invalidate();
		foreach (var child in children)
			child.MarkDirty();
	}

	// Tree

	/// <summary>What was destroyed stays gone, and takes with it what is hung below it.</summary>
	/// <param name="parent">null puts it at the world's root</param>
	public void SetParent(Node? parent, bool keepWorldPose = true)
	{
		if (parent is { Gone: true })
			Destroy();
		if (Gone || parent == Parent && (parent != null || InWorld))
			return;
		for (var above = parent; above != null; above = above.Parent)
			if (above == this)
				throw new ArgumentException($"{Name} cannot hang below itself");

		var (position, turned, scale) = keepWorldPose ? (Position, Rotation, Scale) : default;
		var wasActive = InWorld && ActiveInTree;
		Leave();
		Parent = parent;
		if (parent != null)
		{
			parent.children.Add(this);
			parent.Rect?.ContentChanged();
			if (parent.Rect != null && Rect == null && components.Count == 0 && children.Count == 0)
				MakeRect();
		}
		dirty = false;
		MarkDirty();
		if (keepWorldPose)
		{
			(Position, Rotation) = (position, turned);
			var above = parent?.Scale ?? Vector3.One;
			LocalScale = new(Part(scale.X, above.X), Part(scale.Y, above.Y), Part(scale.Z, above.Z));
		}
		World.Moved(this, wasActive);

		static float Part(float whole, float above) => above == 0 ? 1 : whole / above;
	}

	void Leave()
	{
		if (Parent != null)
		{
			Parent.children.Remove(this);
			Parent.Rect?.ContentChanged();
			Parent = null;
		}
		else
			World.Roots.Remove(this);
	}

	public int Index
	{
		get => (Parent?.children ?? World.Roots).IndexOf(this);
		set
		{
			var list = Parent?.children ?? World.Roots;
			if (!list.Remove(this))
				return;
			list.Insert(Math.Clamp(value, 0, list.Count), this);
			Parent?.Rect?.ContentChanged();
		}
	}

	public void ToFront() => Index = int.MaxValue;

	public void ToBack() => Index = 0;

	/// <summary>
	/// By exact name, or by a path "a/b" of direct children: direct children first, then each child's subtree in order,
	/// inactive ones included, never this node itself. On the canvas a name is a promise of the template: the log tells once of
	/// one that is not kept.
	/// </summary>
	public Node? FindChildRecursive(string name)
	{
		var found = TryFind(name);
		if (found == null && Rect != null)
			Missing.Report($"{Path} has no \"{name}\"");
		return found;
	}

	/// <summary>The same search for a part that a template may leave out.</summary>
	public Node? TryFind(string name)
	{
		if (name.Contains('/'))
		{
			var at = this;
			foreach (var step in name.Split('/', StringSplitOptions.RemoveEmptyEntries))
				if ((at = at.Child(step)) == null)
					return null;
			return at;
		}
		return Child(name) ?? Deeper(name);
	}

	Node? Deeper(string name)
	{
		foreach (var child in children)
			if (child.TryFind(name) is { } found)
				return found;
		return null;
	}

	/// <summary>A direct child.</summary>
	public Node? Child(string name)
	{
		foreach (var child in children)
			if (child.Name == name)
				return child;
		return null;
	}

	/// <summary>This node and everything below it, parents before children.</summary>
	public IEnumerable<Node> Tree()
	{
		yield return this;
		for (var i = 0; i < children.Count; i++)
			foreach (var node in children[i].Tree())
				yield return node;
	}

	// Components

	public T? Get<T>() where T : class
	{
		foreach (var component in components)
			if (component is T found)
				return found;
		return null;
	}

	/// <summary>Of the node that <see cref="FindChildRecursive"/> gives; on the canvas the log tells of its lack likewise.</summary>
	public T? Get<T>(string child) where T : class
	{
		if (FindChildRecursive(child) is not { } node)
			return null;
		var found = node.Get<T>();
		if (found == null && Rect != null)
			Missing.Report($"{node.Path} is no {typeof(T).Name}");
		return found;
	}

	public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

	/// <summary>The first one on this node or below, inactive ones included.</summary>
	public T? GetBelow<T>() where T : class
	{
		if (Get<T>() is { } own)
			return own;
		foreach (var child in children)
			if (child.GetBelow<T>() is { } found)
				return found;
		return null;
	}

	public T? GetAbove<T>() where T : class
	{
		for (var node = this; node != null; node = node.Parent)
			if (node.Get<T>() is { } found)
				return found;
		return null;
	}

	public IEnumerable<T> AllBelow<T>() where T : class => Tree().SelectMany(n => n.components.ToArray()).OfType<T>();

	public T Add<T>() where T : Component, new() => (T)Add(new T());

	public Component Add(Type type) => Add((Component)Activator.CreateInstance(type)!);

	public Component Add(Component component)
	{
		if (component.Node != null)
			throw new ArgumentException($"{component.GetType().Name} already sits on {component.Node.Name}");

		component.Node = this;
		components.Add(component);
		if (component is UIRect rect)
			Rect = rect;
		else if (component is INeedRect)
			MakeRect();
		if (Gone)
			component.Gone = true;
		else if (InWorld)
			World.Join(component);
		return component;
	}

	/// <summary>Gives the node a place on the canvas, if it has none yet.</summary>
	public UIRect MakeRect()
	{
		if (Rect == null)
			Add(new UIRect());
		return Rect!;
	}

	internal void Drop(Component component) => components.Remove(component);

	// Life

	/// <summary>A copy of a template or of a living node, with everything below it. Its name gets "(Clone)".</summary>
	public Node Copy(Node? parent = null)
	{
		var copy = NodeCopy.Of(this);
		copy.Name = Name + "(Clone)";
		if (parent != null)
			copy.SetParent(parent, keepWorldPose: false);
		else
			World.Add(copy);
		return copy;
	}

	internal Node CopyWithoutChildren() => new(Name) { Tag = Tag, Layer = Layer, active = active, localPosition = localPosition, localRotation = localRotation, localScale = localScale };

	internal void Attach(Node child)
	{
		child.Parent = this;
		children.Add(child);
	}

	/// <summary>It leaves its parent and reads as gone at once; its components hear of it at the frame's end.</summary>
	public void Destroy()
	{
		if (Gone)
			return;
		Leave();
		World.Destroy(this);
	}

	public void DestroyChildren()
	{
		foreach (var child in children.ToArray())
			child.Destroy();
	}
}
