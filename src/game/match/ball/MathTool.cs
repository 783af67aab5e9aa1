using System.Numerics;

namespace ZT4.Client;

/// <summary>Solves polynomial equations up to the fourth degree.</summary>
public static class MathTool
{
	public const double DBL_MIN = 2.2250738585072014e-308;

	static readonly Complex W = new(-0.5, 0.8660254037844386), W2 = new(-0.5, -0.8660254037844386);

	/// <summary>Finds all roots of a polynomial up to the fourth degree.</summary>
	/// <param name="z">
	/// The five coefficients of the polynomial, starting with the constant. Each is a complex number that takes up two elements: the real and
	/// the imaginary part
	/// </param>
	/// <returns>
	/// Three elements for each root: the real part, the imaginary part and the remaining error. Null if the polynomial has no roots
	/// </returns>
	public static double[]? SolveEquation(double[]? z)
	{
		if (z is not { Length: >= 10 })
			return null;

		Span<Complex> c = stackalloc Complex[5];
		var degree = 0;
		for (var i = 0; i < 5; i++)
		{
			c[i] = new(z[2 * i], z[2 * i + 1]);
			if (i > 0 && !IsZero(c[i]))
				degree = i;
		}
		if (degree == 0)
			return null;

		Span<Complex> roots = stackalloc Complex[4];
		switch (degree)
		{
			case 4:
				SolveQuartic(c[4], c[3], c[2], c[1], c[0], roots);
				break;
			case 3:
				SolveCubic(c[3], c[2], c[1], c[0], roots);
				break;
			case 2:
				var root = NthRoot(c[1] * c[1] - 4 * c[2] * c[0], 2);
				var half = -0.5 / c[2];
				(roots[0], roots[1]) = ((c[1] + root) * half, (c[1] - root) * half);
				break;
			default:
				roots[0] = -c[0] / c[1];
				break;
		}
		roots = roots[..degree];
		SortRealRootsFirst(roots);

		var result = new double[3 * degree];
		for (var i = 0; i < degree; i++)
		{
			var value = Complex.Zero;
			for (var k = degree; k >= 0; k--)
				value = value * roots[i] + c[k];
			(result[3 * i], result[3 * i + 1], result[3 * i + 2]) = (roots[i].Real, roots[i].Imaginary, value.Magnitude);
		}
		return result;
	}

	static bool IsZero(Complex v) => Math.Abs(v.Real) <= DBL_MIN && Math.Abs(v.Imaginary) <= DBL_MIN;

	static double MagnitudeSquared(Complex v) => v.Real * v.Real + v.Imaginary * v.Imaginary;

	static Complex NthRoot(Complex v, int n) =>
		MagnitudeSquared(v) is > 0 and var square
			? Complex.FromPolarCoordinates(Math.Pow(square, 0.5 / n), Math.Atan2(v.Imaginary, v.Real) / n)
			: Complex.Zero;

	// Returns the two cube roots in the formulas for equations of the third and fourth degree. Calculates the larger one first and derives
	// the other one from it by division, which is more precise than the other way round.
	static (Complex U, Complex V) CubeRoots(Complex half, Complex part)
	{
		var s = NthRoot(half * half - part * part * part, 2);
		Complex plus = NthRoot(half + s, 3), minus = NthRoot(half - s, 3);
		var u = MagnitudeSquared(minus) > MagnitudeSquared(plus) ? minus : plus;
		return IsZero(u) ? default : (u, part / u);
	}

	static void SolveQuartic(Complex a, Complex b, Complex c, Complex d, Complex e, Span<Complex> roots)
	{
		var (u, v) = CubeRoots((27 * a * d * d + 2 * c * c * c + 27 * b * b * e - 72 * a * c * e - 9 * b * c * d) * 0.018518518518518517,
			(c * c + 12 * a * e - 3 * b * d) * 0.1111111111111111);
		Complex f = b * b - 2.6666666666666665 * a * c, j = u * (4 * a), g = v * (4 * a);
		Complex y = j + g, best = y;
		foreach (var other in (ReadOnlySpan<Complex>)[W * j + W2 * g, W2 * j + W * g])
			if (MagnitudeSquared(f + other) > MagnitudeSquared(f + best))
				best = other;

		Complex A = Complex.Zero, B = Complex.Zero, f2 = f;
		if (MagnitudeSquared(f + best) > DBL_MIN)
		{
			A = NthRoot(f + best, 2);
			f2 = 2 * b * b - 5.333333333333333 * a * c - best;
			B = (8 * a * b * c - 16 * a * a * d - 2 * b * b * b) / A;
		}
		Complex m = 0.25 / a, M = NthRoot(f2 - B, 2), N = NthRoot(f2 + B, 2);
		(roots[0], roots[1], roots[2], roots[3]) = ((-b - A + M) * m, (-b - A - M) * m, (-b + A + N) * m, (-b + A - N) * m);
	}

	static void SolveCubic(Complex b, Complex c, Complex d, Complex e, Span<Complex> roots)
	{
		var (u, v) = CubeRoots(4 * (9 * b * c * d - 27 * b * b * e - 2 * c * c * c), 4 * (c * c - 3 * b * d));
		var m = 0.16666666666666666 / b;
		(roots[0], roots[1], roots[2]) = ((u + v - 2 * c) * m, (W * u + W2 * v - 2 * c) * m, (W2 * u + W * v - 2 * c) * m);
	}

	// Moves the real solutions of an equation to the front. Don't use another sorting algorithm: it could change the order of the real
	// solutions, and callers choose a solution by its index.
	static void SortRealRootsFirst(Span<Complex> roots)
	{
		for (var n = roots.Length - 1; n > 0; n--)
		{
			var furthest = n;
			for (var i = n; i >= 0; i--)
				if (AngleToRealAxis(roots[i]) > AngleToRealAxis(roots[furthest]))
					furthest = i;
			(roots[furthest], roots[n]) = (roots[n], roots[furthest]);
		}
	}

	static double AngleToRealAxis(Complex v)
	{
		var angle = Math.Abs(Math.Atan2(v.Imaginary, v.Real));
		return angle > Math.PI / 2 ? Math.PI - angle : angle;
	}
}
