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
		public Emitter From;
		public Vector3 At, Way, Origin;
		public float Age, Life, Size, Turn, Spin, Frame;
		public int Pick;

		/// <summary>Whether the particle's position is in world coordinates instead of the node's local coordinates.</summary>
		public bool Free;
	}

	sealed class Sheet
	{
		public required Texture Picture;

		public Texture OnCanvas => field ??= Bitmaps.ForCanvas(Picture);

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
	const float FullyVisible = 1.5f;

	/// <summary>The distance from the camera at which particles have faded out completely, in metres.</summary>
	const float TooClose = 0.7f;

	static Sheet? sheet;

	readonly List<Particle> particles = [];
	ParticleEffect? effect;
	Sheet? cells;
	float[] owed = [];
	float time;
	bool playing;
	Vector3? place;
	Vector3 moved;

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
		particles.RemoveAll(static b => !b.Free);
		time = 0;
		playing = effect != null;
		Array.Resize(ref owed, effect?.Emitters.Length ?? 0);
		Array.Clear(owed);
		place = null;
		cells = Cells();
	}

	/// <summary>Detaches all existing particles from the node, so that they no longer move with it.</summary>
	public void Detach()
	{
		var (matrix, scale) = (Node.InterpolatedMatrix, Node.Scale.Y);
		foreach (ref var b in CollectionsMarshal.AsSpan(particles))
			if (!b.Free)
				SetFree(ref b, matrix, scale);
	}

	static void SetFree(ref Particle b, in Matrix4x4 matrix, float scale)
	{
		b.Free = true;
		b.At = Vector3.Transform(b.At, matrix);
		b.Origin = Vector3.Transform(b.Origin, matrix);
		b.Way = Vector3.TransformNormal(b.Way, matrix);
		b.Size *= scale;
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
			var b = particles[i];
			b.Age += seconds;
			if (b.Age >= b.Life)
			{
				particles[i] = particles[^1];
				particles.RemoveAt(particles.Count - 1);
				continue;
			}
			b.Way.Y -= b.From.Gravity * seconds;
			b.Way *= MathF.Exp(-b.From.Drag * seconds);
			b.At += b.Way * seconds;
			if (b.From.Orbit != 0)
				b.At = b.Origin + Vector3.Transform(b.At - b.Origin,
					Quaternion.CreateFromAxisAngle(Vector3.UnitY, b.From.Orbit * seconds * MathF.PI / 180));
			b.Turn += b.Spin * seconds;
			particles[i] = b;
		}
	}

	void Emit(float seconds)
	{
		var here = Node.InterpolatedPosition;
		moved = here - (place ?? here);
		if (moved.LengthSquared() > MaxStep * MaxStep)
			moved = default;
		place = here;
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
			for (owed[i] += e.Rate * seconds; owed[i] >= 1; owed[i]--)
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
		var (side, spread) = (random.NextSingle() * MathF.Tau, random.NextSingle() * MathF.Tau);
		var away = new Vector3(MathF.Sin(side), 0, MathF.Cos(side));
		var low = MathF.Cos(e.Cone * MathF.PI / 180);
		var up = low + (1 - low) * random.NextSingle();
		var aside = MathF.Sqrt(1 - up * up);
		var way = e.Outward ? Vector3.Normalize(away + new Vector3(0, 0.25f, 0))
			: e.Forward ? new(aside * MathF.Sin(spread), aside * MathF.Cos(spread), up)
			: new(aside * MathF.Sin(spread), up, aside * MathF.Cos(spread));
		var at = new Vector3(e.At[0], e.At[1], e.At[2]) + away * e.Ringed + new Vector3(e.Box[0] * Half(), e.Box[1] * Half(), e.Box[2] * Half());
		var bit = new Particle
		{
			From = e,
			At = at,
			Way = way * RandomIn(e.Speed),
			Life = RandomIn(e.Life),
			Size = RandomIn(e.Size),
			Turn = RandomIn(e.Turn) + e.Lean * Half(),
			Spin = RandomIn(e.Spin),
			Frame = random.NextSingle(),
			Pick = e.Picks.Length > 0 ? random.Next(e.Picks.Length) : -1,
		};
		if (e.Trail)
		{
			SetFree(ref bit, Node.InterpolatedMatrix, Node.Scale.Y);
			// Distribute new particles along the path that the node has moved
			// since the last frame, so that the trail of a fast ball has no gaps.
			bit.At -= moved * random.NextSingle();
		}
		particles.Add(bit);

		static float Half() => Chance.Visual.NextSingle() * 2 - 1;
	}

	static Sheet? Cells()
	{
		if (sheet != null && Assets.Load<Texture>("Effects/particles") == sheet.Picture)
			return sheet;
		if (Assets.Load<Texture>("Effects/particles") is not { } picture || Assets.Load<string>("Effects/cells") is not { } text)
			return null;
		sheet = new() { Picture = picture };
		foreach (var cell in JsonDocument.Parse(text).RootElement.GetProperty("cells").EnumerateObject())
			sheet.Cells[cell.Name] = cell.Value.Deserialize<float[]>()!;
		return sheet;
	}

	protected override void Paint(Camera camera, List<SpaceQuad> into)
	{
		if (particles.Count == 0 || cells == null || Node.GetAbove<Canvas>() != null)
			return;
		var (right, up, view) = (camera.Node.Right, camera.Node.Up, camera.Node.Forward);
		var matrix = Node.InterpolatedMatrix;
		var scale = Node.Scale.Y;
		foreach (ref readonly var b in CollectionsMarshal.AsSpan(particles))
		{
			var quad = Quad(b, cells, right, up, view, matrix, b.Free ? 1 : scale);
			var away = Vector3.Dot((quad.LowerLeft + quad.UpperRight) / 2 - camera.Node.Position, view);
			if (away <= TooClose)
				continue;
			var colour = quad.Colour.WithAlpha(quad.Colour.A * Math.Min(1, (away - TooClose) / (FullyVisible - TooClose)));
			into.Add(quad with { Colour = colour, UpperColour = colour });
		}
	}

	internal void Paint(CanvasPainter painter)
	{
		if (particles.Count == 0 || cells == null)
			return;
		painter.SnapsToPixels = false;
		var (matrix, scale) = (Node.Matrix, Node.Scale.Y);
		foreach (ref readonly var b in CollectionsMarshal.AsSpan(particles))
		{
			var quad = Quad(b, cells, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, matrix, b.Free ? 1 : scale);
			painter.Shape(cells.OnCanvas, Own(quad.LowerLeft), Own(quad.UpperLeft), Own(quad.UpperRight), Own(quad.LowerRight),
				new(quad.Uv.X, quad.Uv.Y), new(quad.Uv.Z, quad.Uv.W), quad.Colour);
		}

		Vector2 Own(Vector3 world) => Node.ToLocal(world).AsVector2();
	}

	static SpaceQuad Quad(in Particle b, Sheet sheet, Vector3 right, Vector3 up, Vector3 view, in Matrix4x4 matrix, float scale)
	{
		var e = b.From;
		var age = b.Age / b.Life;
		var cell = sheet.Cells.GetValueOrDefault(e.Cell) ?? sheet.Cells["glow"];
		int frames = (int)cell[4], across = (int)cell[5];
		var frame = frames == 1 ? 0
			: e.FramesOverLife ? (int)(age * frames)
			: e.FramesPerSecond > 0 ? (int)(b.Frame * frames + b.Age * e.FramesPerSecond) % frames
			: (int)(b.Frame * frames);
		frame = Math.Min(frame, frames - 1);
		float left = cell[0] + frame % across * cell[2] + 0.5f, top = cell[1] + frame / across * cell[3] + 0.5f;
		var (width, height) = (sheet.Picture.Width, sheet.Picture.Height);
		var uv = new Vector4(left / width, top / height, (left + cell[2] - 1) / width, (top + cell[3] - 1) / height);

		var step = age * (e.Colours.Length - 1);
		var colour = b.Pick >= 0
			? e.Picks[b.Pick]
			: Colour.Lerp(e.Colours[(int)step], e.Colours[Math.Min((int)step + 1, e.Colours.Length - 1)], step - (int)step);
		var (x, y) = e.Flat switch
		{
			"ground" => (Vector3.UnitX, Vector3.UnitZ),
			"front" => (Vector3.UnitX, Vector3.UnitY),
			_ => (right, e.Upright ? Vector3.UnitY : up)
		};
		var size = b.Size * Emitter.Over(e.Grow, age) / 2 * scale;
		var tall = cell[3] / cell[2];
		float w = size * e.Wide, h = size * e.Tall * (tall > 1.5f ? 1 : tall);
		var way = b.Free ? b.Way : Vector3.TransformNormal(b.Way, matrix);
		if (e.Stretch > 0 && way.LengthSquared() > 0.0001f)
		{
			y = Vector3.Normalize(way - Vector3.Dot(way, view) * view * 0.9f);
			x = Vector3.Normalize(Vector3.Cross(y, view));
			h *= 1 + way.Length() * 0.35f * e.Stretch;
		}
		else if (b.Turn != 0)
		{
			var (sine, cosine) = MathF.SinCos(b.Turn * MathF.PI / 180);
			(x, y) = (x * cosine + y * sine, y * cosine - x * sine);
		}
		var at = (b.Free ? b.At : Vector3.Transform(b.At, matrix)) + (e.Root ? y * h : default);
		(x, y) = (x * w, y * h);
		return new(at - x - y, at + x - y, at + x + y, at - x + y, uv, colour.WithAlpha(Math.Clamp(Emitter.Over(e.Alpha, age), 0, 1)),
			e.Add, sheet.Picture);
	}
}
