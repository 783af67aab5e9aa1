using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>Collects all objects to draw in a frame, then selects the visible objects for each camera and calculates their poses.</summary>
sealed class RenderQueue
{
	/// <summary>
	/// How far a player's clothes can extend beyond the bones, in metres. Used to check whether any part of the player is visible.
	/// </summary>
	const float ClothesMargin = 1;

	/// <summary>
	/// How far a shadow can extend beyond the object that casts it, in metres. Used to check whether any part of the shadow is visible.
	/// </summary>
	const float ShadowReach = 4;

	/// <summary>
	/// The distance from the camera beyond which players are hidden while the stadium is blurred, in metres. Otherwise, these players would be
	/// the only sharp objects in the background.
	/// </summary>
	const float MaxSharpDistance = 20;

	/// <summary>Players who appear smaller than this are drawn with fewer vertices, in pixels per metre.</summary>
	const float MinDetailedScale = 100;

	readonly List<MeshRenderer> renderers = [];
	readonly Matrix4x4[] bones = new Matrix4x4[byte.MaxValue + 1];
	SkinnedRenderer? lastPosed;
	Vector3[] poseBuffer = new Vector3[1 << 16];
	int poseBufferUsed;

	public Stadium? Stadium { get; private set; }

	public Light Light => Stadium?.Light ?? Light.Night;

	/// <summary>The visible parts of the pitch, the stands and the goal.</summary>
	public List<DrawItem> Scenery { get; } = [];

	/// <summary>The visible objects that aren't part of the stadium, such as players, balls and obstacles.</summary>
	public List<DrawItem> Figures { get; } = [];

	/// <summary>
	/// The objects whose shadows may be visible. Each player is listed only once, because a single simple mesh casts the shadow of their whole
	/// body.
	/// </summary>
	public List<MeshRenderer> ShadowCasters { get; } = [];

	public void Collect()
	{
		World.Collect(renderers);
		renderers.RemoveAll(static r => r is not { Active: true, Visible: true, Mesh: not null, Colour.A: > 0 });
		Node? stadiumNode = null;
		foreach (var renderer in renderers)
		{
			if (renderer.Texture == null && renderer.TexturePath is { } path)
				renderer.Texture = Assets.Load<Texture>(path);
			if (renderer.IsScenery)
				stadiumNode ??= Stadium.FindRoot(renderer.Node);
		}
		if (stadiumNode != Stadium?.Node || Stadium != null && Stadium.EmptySeatShare != Crowd.EmptySeatShare)
			Stadium = stadiumNode == null ? null : new(stadiumNode);
	}

	// Starts loading the textures of the whole scene, so that the files are read in parallel.
	public void PreloadTextures(Gpu gpu)
	{
		foreach (var renderer in renderers)
		{
			gpu.Preload(renderer.Texture);
			foreach (var (_, layer) in renderer.Textures)
				gpu.Preload(layer);
		}
		gpu.Preload(Stadium?.SkyTexture);
		gpu.Preload(Stadium?.ParticleTexture);
		Stadium?.Crowd?.PreloadTextures(gpu);
	}

	/// <param name="simplify">Whether to draw distant players with fewer vertices</param>
	public void Cull(in CameraView eye, bool simplify = false)
	{
		Scenery.Clear();
		Figures.Clear();
		ShadowCasters.Clear();
		(poseBufferUsed, lastPosed) = (0, null);
		foreach (var renderer in renderers)
		{
			if (!eye.Camera.Sees(renderer.Node.Layer))
				continue;
			if (renderer is SkinnedRenderer skinned)
				AddSkinned(skinned, eye, simplify);
			else
				AddSolid(renderer, eye);
		}
	}

	void AddSolid(MeshRenderer renderer, in CameraView eye)
	{
		var worldMatrix = renderer.Node.InterpolatedMatrix;
		foreach (var part in renderer.Mesh!.Parts)
			if (part.Bounds.Transform(worldMatrix) is var bounds && eye.Sees(bounds))
				(renderer.IsScenery ? Scenery : Figures).Add(new(renderer, part, worldMatrix, bounds));
		if (renderer is { IsScenery: false, Colour.A: >= 1 } && eye.Sees(WithShadow(renderer.WorldBounds)))
			ShadowCasters.Add(renderer);
	}

	void AddSkinned(SkinnedRenderer renderer, in CameraView eye, bool simplify)
	{
		var bounds = renderer.WorldBounds;
		if (eye.Camera.BlursStadium && Vector3.Distance(bounds.Center, eye.Position) > MaxSharpDistance)
			return;
		if (renderer.Bones is [{ } root, ..] && !HasCaster(root) && eye.Sees(WithShadow(bounds)))
			ShadowCasters.Add(renderer);
		if (!eye.Sees(bounds.Grown(ClothesMargin)))
			return;
		var mesh = renderer.Mesh!;
		if (simplify && eye.ScaleAt(bounds.Center) < MinDetailedScale)
			mesh = mesh.Distant ?? mesh;
		foreach (var part in mesh.Parts)
			if (Pose(renderer, part) is var item && eye.Sees(item.Bounds))
				Figures.Add(item);
	}

	static Bounds WithShadow(Bounds box) => box.With(box.Center with { Y = 0 }).Grown(ShadowReach);

	bool HasCaster(Node root)
	{
		foreach (var caster in ShadowCasters)
			if (caster is SkinnedRenderer other && other.Bones[0] == root)
				return true;
		return false;
	}

	/// <summary>
	/// Calculates the vertices of a mesh part in the current pose of its bones. The vertices are stored in a shared buffer, which the next
	/// call to <see cref="Cull"/> clears.
	/// </summary>
	public DrawItem Pose(SkinnedRenderer renderer, MeshPart part)
	{
		if (lastPosed == null || !renderer.HasSameBones(lastPosed))
			renderer.CalculateBoneMatrices(bones);
		lastPosed = renderer;
		var (offset, count) = (poseBufferUsed, part.Positions.Length);
		if ((poseBufferUsed += 2 * count) > poseBuffer.Length)
			Array.Resize(ref poseBuffer, 2 * poseBufferUsed);
		SkinnedRenderer.Pose(part, bones, poseBuffer.AsSpan(offset, count), poseBuffer.AsSpan(offset + count, count));
		return new(renderer, part, Matrix4x4.Identity, Bounds.Of(poseBuffer.AsSpan(offset, count)), offset);
	}

	/// <summary>
	/// Uploads the pose of an animated mesh part. Call this directly before drawing the part, because several players share the same mesh.
	/// </summary>
	public void UploadPose(in DrawItem item, Gpu gpu)
	{
		var count = item.Part.Positions.Length;
		if (item.PoseOffset >= 0)
			gpu.Upload(item.Part).UpdateVertices(poseBuffer.AsSpan(item.PoseOffset, count),
				poseBuffer.AsSpan(item.PoseOffset + count, count));
	}
}
