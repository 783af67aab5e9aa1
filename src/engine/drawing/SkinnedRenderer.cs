using System.Numerics;

namespace Engine;

/// <summary>A mesh that follows bones.</summary>
public sealed class SkinnedRenderer : MeshRenderer
{
	public string[] BoneNames { get; set; } = [];

	public Matrix4x4[] InverseBind { get; set; } = [];

	/// <summary>The nodes that move it, in the order that the mesh counts; set by <see cref="Bind"/>.</summary>
	public Node?[] Bones { get; set; } = [];

	/// <summary>Finds the bones below a skeleton by their names.</summary>
	public void Bind(string[] names, Matrix4x4[] inverseBind, Node skeleton)
	{
		(BoneNames, InverseBind) = (names, inverseBind);
		Dictionary<string, Node> byName = [];
		foreach (var node in skeleton.Tree())
			byName.TryAdd(node.Name, node);
		Bones = [.. names.Select(n => byName.GetValueOrDefault(n))];
	}

	public void Bind(Node skeleton) => Bind(BoneNames, InverseBind, skeleton);

	/// <summary>One matrix a bone, from the mesh's rest pose to the world.</summary>
	public void Skin(Span<Matrix4x4> into)
	{
		for (var i = 0; i < InverseBind.Length && i < into.Length; i++)
			into[i] = i < Bones.Length && Bones[i] is { } bone ? InverseBind[i] * bone.Matrix : Node.Matrix;
	}

	/// <summary>Where the corners of one part stand in the present pose.</summary>
	public Vector3[] PosedPositions(MeshPart part)
	{
		var bones = new Matrix4x4[InverseBind.Length];
		Skin(bones);
		var posed = new Vector3[part.Positions.Length];
		for (var i = 0; i < posed.Length; i++)
		{
			var sum = Vector3.Zero;
			for (var k = 0; k < 4; k++)
				if (part.Weights![i * 4 + k] is > 0 and var weight)
					sum += Vector3.Transform(part.Positions[i], bones[part.Joints![i * 4 + k]]) * weight;
			posed[i] = sum;
		}
		return posed;
	}

	public override Bounds WorldBounds
	{
		get
		{
			if (Bones.Length == 0)
				return base.WorldBounds;
			var all = Bounds.None;
			foreach (var bone in Bones)
				if (bone != null)
					all = all.With(bone.Position + new Vector3(0.25f)).With(bone.Position - new Vector3(0.25f));
			return all;
		}
	}
}
