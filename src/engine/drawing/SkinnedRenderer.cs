using System.Numerics;

namespace Engine;

/// <summary>Draws a mesh that is animated by bones.</summary>
public sealed class SkinnedRenderer : MeshRenderer
{
	(Matrix4x4[] Pose, Bounds Bounds)? frozen;

	public string[] BoneNames { get; set; } = [];

	public Matrix4x4[] InverseBind { get; set; } = [];

	/// <summary>The bones that animate the mesh, in the order of its joint numbers. Set by <see cref="Bind"/>.</summary>
	public Node?[] Bones { get; set; } = [];

	/// <summary>Connects the mesh to the bones of a skeleton. The bones are found by name.</summary>
	public void Bind(string[] names, Matrix4x4[] inverseBind, Node skeleton)
	{
		(BoneNames, InverseBind) = (names, inverseBind);
		Dictionary<string, Node> byName = [];
		foreach (var node in skeleton.Tree())
			byName.TryAdd(node.Name, node);
		Bones = [.. names.Select(n => byName.GetValueOrDefault(n))];
	}

	public void Bind(Node skeleton) => Bind(BoneNames, InverseBind, skeleton);

	/// <summary>Shows the mesh of another renderer, permanently frozen in its current pose.</summary>
	public void Freeze(SkinnedRenderer other)
	{
		var pose = new Matrix4x4[other.InverseBind.Length];
		other.CalculateBoneMatrices(pose);
		(Mesh, InverseBind, frozen) = (other.Mesh, other.InverseBind, (pose, other.WorldBounds));
	}

	/// <summary>
	/// Calculates the matrix of each bone, which transforms vertices from the bind pose to their current position in the world.
	/// </summary>
	public void CalculateBoneMatrices(Span<Matrix4x4> into)
	{
		if (frozen is var (pose, _))
			pose.CopyTo(into);
		else
			for (var i = 0; i < InverseBind.Length; i++)
				into[i] = i < Bones.Length && Bones[i] is { } bone ? InverseBind[i] * bone.InterpolatedMatrix : Node.InterpolatedMatrix;
	}

	/// <summary>Whether both renderers have the same bones. Their bone matrices then only have to be calculated once.</summary>
	public bool HasSameBones(SkinnedRenderer other) =>
		frozen == null && other.frozen == null && Bones.AsSpan().SequenceEqual(other.Bones) && InverseBind.AsSpan().SequenceEqual(other.InverseBind);

	/// <summary>Calculates the positions and normals of a mesh part's vertices in the current pose.</summary>
	/// <param name="bones">The bone matrices that <see cref="CalculateBoneMatrices"/> has calculated</param>
	/// <param name="normals">The buffer for the normals, which can be empty if they aren't needed</param>
	public static void Pose(MeshPart part, ReadOnlySpan<Matrix4x4> bones, Span<Vector3> positions, Span<Vector3> normals)
	{
		var (joints, weights) = (part.Joints!, part.Weights!);
		for (int i = 0, k = 0; i < part.Positions.Length; i++, k += 4)
		{
			var blend = bones[joints[k]] * weights[k];
			for (var next = k + 1; next < k + 4; next++)
				if (weights[next] > 0)
					blend += bones[joints[next]] * weights[next];
			positions[i] = Vector3.Transform(part.Positions[i], blend);
			if (!normals.IsEmpty)
				normals[i] = Vector3.TransformNormal(part.Normals[i], blend);
		}
	}

	public override Bounds WorldBounds
	{
		get
		{
			if (frozen is var (_, bounds))
				return bounds;
			if (Bones.Length == 0)
				return base.WorldBounds;
			var result = Bounds.None;
			foreach (var bone in Bones)
				if (bone != null)
					result = result.With(bone.Position + new Vector3(0.25f)).With(bone.Position - new Vector3(0.25f));
			return result;
		}
	}
}
