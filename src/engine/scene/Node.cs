using System.Numerics;

namespace Engine;

/// <summary>
/// An object in the scene, with a name, a position, children and components. The scene uses left-handed coordinates: x points right, y up,
/// and z towards the goal. On the canvas, the node's <see cref="Rect"/> calculates its position.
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

	/// <summary>The name of the node's layer. Each camera only draws certain layers.</summary>
	public string Layer { get; set; } = "Default";

	public Node? Parent { get; private set; }

	public IReadOnlyList<Node> Children => children;

	public IReadOnlyList<Component> Components => components;

	// Gives the engine direct access to the lists of children and components, because enumerating an IReadOnlyList allocates memory.
	internal List<Node> ChildList => children;

	internal List<Component> ComponentList => components;

	/// <summary>Whether the node was destroyed.</summary>
	public bool Gone { get; internal set; }

	/// <summary>Whether the node is part of the scene. False for nodes in templates.</summary>
	public bool InWorld { get; internal set; }

	/// <summary>The node's rectangle on the canvas, or null for objects in the 3D scene.</summary>
	public UIRect? Rect { get; private set; }

	public Node(string name = "Node") => Name = name;

	/// <summary>Creates a node and adds it to a parent, or to the top level of the scene.</summary>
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

	/// <summary>Whether this node is switched on. Even then, the node is inactive if one of its parents is switched off.</summary>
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
				World.RefreshIsRunningInTree(this);
		}
	}

	public bool ActiveInTree => active && !Gone && (Parent?.ActiveInTree ?? InWorld);

	// Position, rotation and scale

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
				Rect.MoveTo(value);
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

	/// <summary>The rotation as Euler angles in degrees, which are applied in the order z, x, y.</summary>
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

	/// <summary>The approximate scale in world coordinates. The value is only exact if the parents are scaled evenly.</summary>
	public Vector3 Scale => Parent == null ? localScale : localScale * Parent.Scale;

	public Vector3 Forward
	{
		get => Vector3.Transform(Vector3.UnitZ, Rotation);
		set => Rotation = Rotations.Look(value);
	}

	public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

	public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

	/// <summary>The matrix that converts the node's local coordinates to world coordinates.</summary>
	public Matrix4x4 Matrix
	{
		get
		{
			UpdateMatrix();
			return matrix;
		}
	}

	public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, Matrix);

	public Vector3 ToLocal(Vector3 world) => Matrix4x4.Invert(Matrix, out var toLocal) ? Vector3.Transform(world, toLocal) : Vector3.Zero;

	public void SetPose(Vector3 position, Quaternion rotation)
	{
		Position = position;
		Rotation = rotation;
	}

	/// <summary>Sets the position, rotation and scale of the node together. This is faster than setting them separately.</summary>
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

	/// <summary>Marks the cached matrices of this node and all its children as outdated.</summary>
	internal void MarkDirty()
	{
		if (dirty && Rect is not { Resolved: true })
			return;
		dirty = true;
		Rect?.Invalidate();
		foreach (var child in children)
			child.MarkDirty();
	}

	// Parent and children

	/// <summary>Moves the node to another parent. If the new parent was destroyed, the node is destroyed, too.</summary>
	/// <param name="parent">The new parent, or null for the top level of the scene</param>
	public void SetParent(Node? parent, bool keepWorldPose = true)
	{
		if (parent is { Gone: true })
			Destroy();
		if (Gone || parent == Parent && (parent != null || InWorld))
			return;
		for (var ancestor = parent; ancestor != null; ancestor = ancestor.Parent)
			if (ancestor == this)
				throw new ArgumentException($"{Name} can't be moved into itself");

		var (position, worldRotation, scale) = keepWorldPose ? (Position, Rotation, Scale) : default;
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
			(Position, Rotation) = (position, worldRotation);
			var parentScale = parent?.Scale ?? Vector3.One;
			LocalScale = new(Divide(scale.X, parentScale.X), Divide(scale.Y, parentScale.Y), Divide(scale.Z, parentScale.Z));
		}
		World.Moved(this, wasActive);

		static float Divide(float whole, float parentScale) => parentScale == 0 ? 1 : whole / parentScale;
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
	/// Finds a child node at any depth by its name, or by a path such as "a/b". On the canvas, a warning is logged if there is no such node,
	/// because the template is probably wrong.
	/// </summary>
	public Node? FindChildRecursive(string name)
	{
		var found = TryFind(name);
		if (found == null && Rect != null)
			MissingAssets.Report($"{Path} has no \"{name}\"");
		return found;
	}

	/// <summary>
	/// Finds an optional child node at any depth. Unlike <see cref="FindChildRecursive"/>, doesn't log a warning if there is no such node.
	/// </summary>
	public Node? TryFind(string name)
	{
		if (name.Contains('/'))
		{
			var node = this;
			foreach (var childName in name.Split('/', StringSplitOptions.RemoveEmptyEntries))
				if ((node = node.Child(childName)) == null)
					return null;
			return node;
		}
		return Child(name) ?? FindDeeper(name);
	}

	Node? FindDeeper(string name)
	{
		foreach (var child in children)
			if (child.TryFind(name) is { } found)
				return found;
		return null;
	}

	public Node? Child(string name)
	{
		foreach (var child in children)
			if (child.Name == name)
				return child;
		return null;
	}

	/// <summary>Returns this node and all its children at any depth. Parents come before their children.</summary>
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

	/// <summary>
	/// Returns a component of the child node with this name, or null if the node or the component doesn't exist. On the canvas, a missing node
	/// or component is also logged as a warning.
	/// </summary>
	public T? Get<T>(string child) where T : class
	{
		if (FindChildRecursive(child) is not { } node)
			return null;
		var found = node.Get<T>();
		if (found == null && Rect != null)
			MissingAssets.Report($"{node.Path} has no {typeof(T).Name}");
		return found;
	}

	public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

	/// <summary>Returns the first component of a type on this node or its children. Inactive nodes are included.</summary>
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
			throw new ArgumentException($"{component.GetType().Name} is already attached to {component.Node.Name}");

		component.Node = this;
		components.Add(component);
		if (component is UIRect rect)
			Rect = rect;
		else if (component is INeedRect)
			MakeRect();
		if (Gone)
			component.Gone = true;
		else if (InWorld)
			World.AddComponent(component);
		return component;
	}

	/// <summary>Adds a canvas rectangle to the node if it doesn't have one.</summary>
	public UIRect MakeRect()
	{
		if (Rect == null)
			Add(new UIRect());
		return Rect!;
	}

	internal void RemoveComponent(Component component) => components.Remove(component);

	// Copying and destroying

	/// <summary>Clones this node with all its children, and adds "(Clone)" to the name of the new node.</summary>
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

	internal Node CopyWithoutChildren() => new(Name)
	{
		Tag = Tag,
		Layer = Layer,
		active = active,
		localPosition = localPosition,
		localRotation = localRotation,
		localScale = localScale
	};

	internal void Attach(Node child)
	{
		child.Parent = this;
		children.Add(child);
	}

	/// <summary>
	/// Removes the node from the scene immediately. <see cref="Component.OnDestroyed"/> is called on its components at the end of the frame.
	/// </summary>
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
