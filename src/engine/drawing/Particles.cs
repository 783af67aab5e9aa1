using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Engine;

/// <summary>
/// Plays a particle effect at the position of its node. The effect starts when the node becomes active, unless <see cref="PlayOnShow"/> is
/// off. It can also be used on the canvas, where the particles are drawn like a widget.
/// </summary>
public sealed class Particles : SceneEffect
{
	struct Particle
	{
		public Emitter Emitter;
		public Vector3 Position, Velocity, Origin;
		public float Age, Life, Size, Rotation, Spin, FrameOffset;
		public int ColourIndex;

		/// <summary>Whether the particle's position is in world coordinates instead of the node's local coordinates.</summary>
		public bool IsInWorldSpace;
	}

	sealed class SpriteSheet
	{
		public required Texture Texture;

		public Texture CanvasTexture => field ??= Bitmaps.ForCanvas(Texture);

		/// <summary>
		/// Where the sprite sheet contains the images for each kind of particle: the left, top, width and height of the first image, the number
		/// of images, and the number per row.
		/// </summary>
		public readonly Dictionary<string, float[]> Cells = [];
	}

	/// <summary>
	/// The longest distance that the node can move between two frames, in metres. If it moves further, it was teleported, so no particles are
	/// emitted along the way.
	/// </summary>
	const float MaxStep = 2;

	/// <summary>
	/// The distance from the camera at which particles start to fade out, in metres. Closer particles could cover the whole screen.
	/// </summary>
	const float FadeStartDistance = 1.5f;

	/// <summary>The distance from the camera at which particles have faded out completely, in metres.</summary>
	const float MinVisibleDistance = 0.7f;

	static SpriteSheet? sharedSheet;

	readonly List<Particle> particles = [];
	ParticleEffect? effect;
	SpriteSheet? spriteSheet;
	float[] pendingParticles = [];
	float time;
	bool playing;
	Vector3? lastPosition;
	Vector3 movement;

	/// <summary>The path of the effect file, without its extension.</summary>
	public string Path { get; set; } = "";

	public bool PlayOnShow { get; set; } = true;

	/// <summary>Whether the particle effect repeats until it's stopped. If null, the setting from the effect file is used.</summary>
	public bool? Loop { get; set; }

	/// <summary>Whether new particles are emitted. If this is switched off, existing particles still finish normally.</summary>
	public bool Emitting { get; set; } = true;

	/// <summary>
	/// The maximum number of particles that this effect can show at the same time. Bursts that reach this number are skipped completely.
	/// </summary>
	public int MaxCount { get; set; } = 2000;

	public float PlaybackSpeed { get; set; } = 1;

	public int Count => particles.Count;

	/// <summary>Restarts the effect.</summary>
	public void Play()
	{
		effect = Assets.Load<ParticleEffect>(Path);
		particles.RemoveAll(static particle => !particle.IsInWorldSpace);
		time = 0;
		playing = effect != null;
		Array.Resize(ref pendingParticles, effect?.Emitters.Length ?? 0);
		Array.Clear(pendingParticles);
		lastPosition = null;
		spriteSheet = LoadSheet();
	}

	/// <summary>Detaches all existing particles from the node, so that they no longer move with it.</summary>
	public void Detach()
	{
		var (matrix, scale) = (Node.InterpolatedMatrix, Node.Scale.Y);
		foreach (ref var particle in CollectionsMarshal.AsSpan(particles))
			if (!particle.IsInWorldSpace)
				MoveToWorldSpace(ref particle, matrix, scale);
	}

	static void MoveToWorldSpace(ref Particle particle, in Matrix4x4 matrix, float scale)
	{
		particle.IsInWorldSpace = true;
		particle.Position = Vector3.Transform(particle.Position, matrix);
		particle.Origin = Vector3.Transform(particle.Origin, matrix);
		particle.Velocity = Vector3.TransformNormal(particle.Velocity, matrix);
		particle.Size *= scale;
	}

	/// <summary>Stops emitting particles.</summary>
	/// <param name="clear">Whether to remove existing particles, too</param>
	public void Stop(bool clear = true)
	{
		playing = false;
		if (clear)
			particles.Clear();
	}

	protected internal override void OnEnabled()
	{
		if (PlayOnShow)
			Play();
	}

	protected internal override void OnDisabled() => Stop();

	protected internal override void OnLateUpdate() => Step(Clock.Delta * PlaybackSpeed);

	public void Step(float seconds)
	{
		if (effect == null || seconds <= 0)
			return;
		if (playing)
			Emit(seconds);
		for (var i = particles.Count - 1; i >= 0; i--)
		{
			var particle = particles[i];
			particle.Age += seconds;
			if (particle.Age >= particle.Life)
			{
				particles[i] = particles[^1];
				particles.RemoveAt(particles.Count - 1);
				continue;
			}
			particle.Velocity.Y -= particle.Emitter.Gravity * seconds;
			particle.Velocity *= MathF.Exp(-particle.Emitter.Drag * seconds);
			particle.Position += particle.Velocity * seconds;
			if (particle.Emitter.Orbit != 0)
				particle.Position = particle.Origin + Vector3.Transform(particle.Position - particle.Origin,
					Quaternion.CreateFromAxisAngle(Vector3.UnitY, particle.Emitter.Orbit * seconds * MathF.PI / 180));
			particle.Rotation += particle.Spin * seconds;
			particles[i] = particle;
		}
	}

	void Emit(float seconds)
	{
		var position = Node.InterpolatedPosition;
		movement = position - (lastPosition ?? position);
		if (movement.LengthSquared() > MaxStep * MaxStep)
			movement = default;
		lastPosition = position;
		var loop = Loop ?? effect!.Loop;
		var (before, lastDelay) = (time, 0f);
		time += seconds;
		for (var i = 0; i < effect!.Emitters.Length; i++)
		{
			var e = effect.Emitters[i];
			lastDelay = Math.Max(lastDelay, e.Delay);
			if (before <= e.Delay && time > e.Delay && e.Burst < MaxCount)
				for (var n = 0; n < e.Burst; n++)
					Add(e);
			if (time < e.Delay || !(loop && effect.Loop) && time > e.Delay + (e.Length ?? effect.Length))
				continue;
			for (pendingParticles[i] += e.Rate * seconds; pendingParticles[i] >= 1; pendingParticles[i]--)
				Add(e);
		}
		if (time < effect.Length || loop && effect.Loop)
			return;
		if (loop)
			time = 0;
		else if (time > effect.Length + lastDelay)
			playing = false;
	}

	static float RandomIn(float[] range) => range[0] + (range[1] - range[0]) * Chance.Visual.NextSingle();

	void Add(Emitter e)
	{
		if (!Emitting || particles.Count >= MaxCount)
			return;
		var random = Chance.Visual;
		var (azimuth, coneAzimuth) = (random.NextSingle() * MathF.Tau, random.NextSingle() * MathF.Tau);
		var outward = new Vector3(MathF.Sin(azimuth), 0, MathF.Cos(azimuth));
		var minUp = MathF.Cos(e.MaxAngle * MathF.PI / 180);
		var up = minUp + (1 - minUp) * random.NextSingle();
		var sideways = MathF.Sqrt(1 - up * up);
		var direction = e.MovesOutward ? Vector3.Normalize(outward + new Vector3(0, 0.25f, 0))
			: e.MovesForward ? new(sideways * MathF.Sin(coneAzimuth), sideways * MathF.Cos(coneAzimuth), up)
			: new(sideways * MathF.Sin(coneAzimuth), up, sideways * MathF.Cos(coneAzimuth));
		var position = new Vector3(e.Position[0], e.Position[1], e.Position[2]) + outward * e.RingRadius
			+ new Vector3(e.BoxHalfSize[0] * RandomSigned(), e.BoxHalfSize[1] * RandomSigned(), e.BoxHalfSize[2] * RandomSigned());
		var particle = new Particle
		{
			Emitter = e,
			Position = position,
			Velocity = direction * RandomIn(e.Speed),
			Life = RandomIn(e.Life),
			Size = RandomIn(e.Size),
			Rotation = RandomIn(e.Rotation) + e.RotationSpread * RandomSigned(),
			Spin = RandomIn(e.Spin),
			FrameOffset = random.NextSingle(),
			ColourIndex = e.RandomColours.Length > 0 ? random.Next(e.RandomColours.Length) : -1,
		};
		if (e.StaysInWorld)
		{
			MoveToWorldSpace(ref particle, Node.InterpolatedMatrix, Node.Scale.Y);
			// Distribute new particles along the path that the node has moved
			// since the last frame, so that the trail of a fast ball has no gaps.
			particle.Position -= movement * random.NextSingle();
		}
		particles.Add(particle);

		static float RandomSigned() => Chance.Visual.NextSingle() * 2 - 1;
	}

	static SpriteSheet? LoadSheet()
	{
		if (sharedSheet != null && Assets.Load<Texture>("Effects/particles") == sharedSheet.Texture)
			return sharedSheet;
		if (Assets.Load<Texture>("Effects/particles") is not { } texture || Assets.Load<string>("Effects/cells") is not { } text)
			return null;
		sharedSheet = new() { Texture = texture };
		foreach (var cell in JsonDocument.Parse(text).RootElement.GetProperty("cells").EnumerateObject())
			sharedSheet.Cells[cell.Name] = cell.Value.Deserialize<float[]>()!;
		return sharedSheet;
	}

	protected override void Paint(Camera camera, List<SceneQuad> into)
	{
		if (particles.Count == 0 || spriteSheet == null || Node.GetAbove<Canvas>() != null)
			return;
		var (right, up, view) = (camera.Node.Right, camera.Node.Up, camera.Node.Forward);
		var matrix = Node.InterpolatedMatrix;
		var scale = Node.Scale.Y;
		foreach (ref readonly var particle in CollectionsMarshal.AsSpan(particles))
		{
			var quad = Quad(particle, spriteSheet, right, up, view, matrix, particle.IsInWorldSpace ? 1 : scale);
			var distance = Vector3.Dot((quad.LowerLeft + quad.UpperRight) / 2 - camera.Node.Position, view);
			if (distance <= MinVisibleDistance)
				continue;
			var visibility = Math.Min(1, (distance - MinVisibleDistance) / (FadeStartDistance - MinVisibleDistance));
			var colour = quad.Colour.WithAlpha(quad.Colour.A * visibility);
			into.Add(quad with { Colour = colour, UpperColour = colour });
		}
	}

	internal void Paint(CanvasPainter painter)
	{
		if (particles.Count == 0 || spriteSheet == null)
			return;
		painter.SnapsToPixels = false;
		var (matrix, scale) = (Node.Matrix, Node.Scale.Y);
		foreach (ref readonly var particle in CollectionsMarshal.AsSpan(particles))
		{
			var quad = Quad(particle, spriteSheet, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, matrix,
				particle.IsInWorldSpace ? 1 : scale);
			painter.DrawQuad(spriteSheet.CanvasTexture,
				ToLocal(quad.LowerLeft), ToLocal(quad.UpperLeft), ToLocal(quad.UpperRight), ToLocal(quad.LowerRight),
				new(quad.Uv.X, quad.Uv.Y), new(quad.Uv.Z, quad.Uv.W), quad.Colour);
		}

		Vector2 ToLocal(Vector3 world) => Node.ToLocal(world).AsVector2();
	}

	static SceneQuad Quad(in Particle particle, SpriteSheet sheet, Vector3 right, Vector3 up, Vector3 view,
		in Matrix4x4 matrix, float scale)
	{
		var e = particle.Emitter;
		var age = particle.Age / particle.Life;
		var cell = sheet.Cells.GetValueOrDefault(e.Cell) ?? sheet.Cells["glow"];
		int frames = (int)cell[4], perRow = (int)cell[5];
		var frame = frames == 1 ? 0
			: e.PlaysFramesOnce ? (int)(age * frames)
			: e.FramesPerSecond > 0 ? (int)(particle.FrameOffset * frames + particle.Age * e.FramesPerSecond) % frames
			: (int)(particle.FrameOffset * frames);
		frame = Math.Min(frame, frames - 1);
		float left = cell[0] + frame % perRow * cell[2] + 0.5f, top = cell[1] + frame / perRow * cell[3] + 0.5f;
		var (width, height) = (sheet.Texture.Width, sheet.Texture.Height);
		var uv = new Vector4(left / width, top / height, (left + cell[2] - 1) / width, (top + cell[3] - 1) / height);

		var step = age * (e.ColoursOverLife.Length - 1);
		var colour = particle.ColourIndex >= 0
			? e.RandomColours[particle.ColourIndex]
			: Colour.Lerp(e.ColoursOverLife[(int)step], e.ColoursOverLife[Math.Min((int)step + 1, e.ColoursOverLife.Length - 1)],
				step - (int)step);
		var (x, y) = e.Orientation switch
		{
			"ground" => (Vector3.UnitX, Vector3.UnitZ),
			"front" => (Vector3.UnitX, Vector3.UnitY),
			_ => (right, e.StaysUpright ? Vector3.UnitY : up)
		};
		var size = particle.Size * Emitter.Interpolate(e.ScaleOverLife, age) / 2 * scale;
		var aspectRatio = cell[3] / cell[2];
		float w = size * e.WidthScale, h = size * e.HeightScale * (aspectRatio > 1.5f ? 1 : aspectRatio);
		var velocity = particle.IsInWorldSpace ? particle.Velocity : Vector3.TransformNormal(particle.Velocity, matrix);
		if (e.Stretch > 0 && velocity.LengthSquared() > 0.0001f)
		{
			y = Vector3.Normalize(velocity - Vector3.Dot(velocity, view) * view * 0.9f);
			x = Vector3.Normalize(Vector3.Cross(y, view));
			h *= 1 + velocity.Length() * 0.35f * e.Stretch;
		}
		else if (particle.Rotation != 0)
		{
			var (sine, cosine) = MathF.SinCos(particle.Rotation * MathF.PI / 180);
			(x, y) = (x * cosine + y * sine, y * cosine - x * sine);
		}
		var centre = (particle.IsInWorldSpace ? particle.Position : Vector3.Transform(particle.Position, matrix))
			+ (e.IsAnchoredAtBottom ? y * h : default);
		(x, y) = (x * w, y * h);
		return new(centre - x - y, centre + x - y, centre + x + y, centre - x + y, uv,
			colour.WithAlpha(Math.Clamp(Emitter.Interpolate(e.AlphaOverLife, age), 0, 1)),
			e.IsAdditive, sheet.Texture);
	}
}
