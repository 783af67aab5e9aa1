using System.Numerics;

namespace Engine;

/// <summary>A shine effect: a stripe of light that crosses the image on the same node every few seconds.</summary>
public sealed class Shine : Graphic
{
	/// <summary>
	/// The slant of the light stripe: how far it leans to the right, per unit of height. It matches the slanted shape of the buttons.
	/// </summary>
	const float Slant = 0.18f;

	/// <summary>
	/// The height of the horizontal rows from which the slanted light stripe is drawn, in pixels. Higher rows would make the edges of the
	/// stripe look jagged.
	/// </summary>
	const float RowHeight = 4;

	/// <summary>The interval at which the shine effect repeats, in seconds.</summary>
	public float Period { get; set; } = 4;

	/// <summary>How long the light stripe takes to cross the image, in seconds.</summary>
	public float CrossingTime { get; set; } = 0.7f;

	/// <summary>The width of the light stripe, as a fraction of the image's height.</summary>
	public float Width { get; set; } = 0.7f;

	/// <summary>When the shine effect is shown for the first time, in seconds since the start of the game.</summary>
	[NoCopy]
	public float Start { get; set; }

	/// <summary>Whether the shine effect is paused because its button is pressed or disabled.</summary>
	internal bool IsPaused { get; set; }

	protected override void Draw(CanvasPainter painter)
	{
		var progress = (Clock.RealNow - Start) % Period / CrossingTime;
		if (IsPaused || progress is < 0 or > 1 || Get<Image>() is not { Enabled: true, Sprite: not null } image)
			return;

		var (min, max) = image.Place;
		var size = max - min;
		var mask = image.GetMask(painter.Scale);
		var stripe = size.Y * Width;
		var stripeStart = -stripe - size.Y * Slant + (size.X + stripe + size.Y * Slant * 2) * progress;
		var rows = MathF.Ceiling(size.Y * painter.Scale / RowHeight);
		for (var row = 0; row < rows; row++)
		{
			float low = size.Y * row / rows, high = size.Y * (row + 1) / rows, stripeLeft = stripeStart + low * Slant;
			DrawPart(stripeLeft, stripeLeft + stripe, low, high, 0.5f);
			DrawPart(stripeLeft + stripe * 0.25f, stripeLeft + stripe * 0.75f, low, high, 0.7f);
		}

		void DrawPart(float left, float right, float low, float high, float strength)
		{
			(left, right) = (MathF.Max(0, left), MathF.Min(size.X, right));
			if (left < right)
				painter.DrawRectangle(mask, min + new Vector2(left, low), min + new Vector2(right, high),
					new(left / size.X, 1 - high / size.Y), new(right / size.X, 1 - low / size.Y),
					Colour.WithAlpha(Colour.A * strength * 0.5f));
		}
	}
}
