using System.Numerics;

namespace Engine;

/// <summary>A stripe of light that crosses the image on the same node from time to time, and only the image.</summary>
public sealed class Shine : Graphic
{
	/// <summary>How far the stripe leans, as the keys do: sideways for each unit up.</summary>
	const float Lean = 0.18f;

	/// <summary>Pixels. It is laid from rows so low that their steps do not show.</summary>
	const float RowHeight = 4;

	/// <summary>Seconds from one crossing to the next.</summary>
	public float Period { get; set; } = 4;

	/// <summary>Seconds that a crossing takes.</summary>
	public float Crossing { get; set; } = 0.7f;

	/// <summary>The stripe's width as a share of the image's height.</summary>
	public float Width { get; set; } = 0.7f;

	/// <summary>Real time at which the first crossing begins.</summary>
	[NoCopy]
	public float Start { get; set; }

	/// <summary>Its button is pressed or out of use.</summary>
	internal bool Resting { get; set; }

	protected override void Draw(CanvasPainter painter)
	{
		var time = (Clock.RealNow - Start) % Period / Crossing;
		if (Resting || time is < 0 or > 1 || Get<Image>() is not { Enabled: true, Sprite: not null } image)
			return;

		var (min, max) = image.Place;
		var size = max - min;
		var mask = image.Mask(painter.Scale);
		var stripe = size.Y * Width;
		var from = -stripe - size.Y * Lean + (size.X + stripe + size.Y * Lean * 2) * time;
		var rows = MathF.Ceiling(size.Y * painter.Scale / RowHeight);
		for (var row = 0; row < rows; row++)
		{
			float low = size.Y * row / rows, high = size.Y * (row + 1) / rows, at = from + low * Lean;
			Part(at, at + stripe, low, high, 0.5f);
			Part(at + stripe * 0.25f, at + stripe * 0.75f, low, high, 0.7f);
		}

		void Part(float left, float right, float low, float high, float strength)
		{
			(left, right) = (MathF.Max(0, left), MathF.Min(size.X, right));
			if (left < right)
				painter.Quad(mask, min + new Vector2(left, low), min + new Vector2(right, high), new(left / size.X, 1 - high / size.Y), new(right / size.X, 1 - low / size.Y), Colour.Fade(Colour.A * strength * 0.5f));
		}
	}
}
