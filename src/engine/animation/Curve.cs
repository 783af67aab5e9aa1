using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A smooth curve through a list of points. Before the first point and after the last one, the value is constant.</summary>
public sealed class Curve(params Vector2[] points)
{
	public float At(float time)
	{
		if (points.Length == 0)
			return 0;
		if (time <= points[0].X)
			return points[0].Y;
		for (var i = 1; i < points.Length; i++)
			if (time < points[i].X)
			{
				var (a, b) = (points[i - 1], points[i]);
				var t = (time - a.X) / (b.X - a.X);
				return a.Y + (b.Y - a.Y) * t * t * (3 - 2 * t);
			}
		return points[^1].Y;
	}

	/// <summary>Parses a curve from text such as "0,0 0.5,1 1,0", where each pair is a time and a value.</summary>
	public static Curve Parse(string text) => new([.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(p =>
	{
		var pair = p.Split(',');
		return new Vector2(float.Parse(pair[0], CultureInfo.InvariantCulture), float.Parse(pair[1], CultureInfo.InvariantCulture));
	})]);
}
