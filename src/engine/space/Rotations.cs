using System.Numerics;

namespace Engine;

/// <summary>
/// Creates rotations from angles or directions, and converts rotations to Euler angles. Uses the left-handed coordinates of the scene.
/// </summary>
public static class Rotations
{
	const float ToRadians = MathF.PI / 180;

	/// <summary>Converts Euler angles in degrees to a rotation. The angles are applied in the order z, x, y.</summary>
	public static Quaternion FromEuler(Vector3 degrees) => FromEuler(degrees.X, degrees.Y, degrees.Z);

	public static Quaternion FromEuler(float x, float y, float z) =>
		Quaternion.CreateFromAxisAngle(Vector3.UnitY, y * ToRadians)
		* Quaternion.CreateFromAxisAngle(Vector3.UnitX, x * ToRadians)
		* Quaternion.CreateFromAxisAngle(Vector3.UnitZ, z * ToRadians);

	/// <summary>Converts a rotation to Euler angles from 0 to 360 degrees.</summary>
	public static Vector3 ToEuler(Quaternion q)
	{
		var m = Matrix4x4.CreateFromQuaternion(q);
		float x, y, z;
		var sine = Math.Clamp(-m.M32, -1, 1);
		x = MathF.Asin(sine);
		if (MathF.Abs(sine) < 0.99999f)
		{
			y = MathF.Atan2(m.M31, m.M33);
			z = MathF.Atan2(m.M12, m.M22);
		}
		else
		{
			y = MathF.Atan2(-m.M13, m.M11);
			z = 0;
		}
		return new(ToPositiveDegrees(x), ToPositiveDegrees(y), ToPositiveDegrees(z));

		static float ToPositiveDegrees(float radians)
		{
			var degrees = radians / ToRadians;
			return degrees < -0.0001f ? degrees + 360 : MathF.Max(degrees, 0);
		}
	}

	/// <summary>Returns the rotation that points an object's z axis in the given direction and keeps the object upright.</summary>
	public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

	public static Quaternion Look(Vector3 forward, Vector3 up)
	{
		if (forward.LengthSquared() < 1e-12f)
			return Quaternion.Identity;

		var z = Vector3.Normalize(forward);
		var x = Vector3.Cross(up, z);
		if (x.LengthSquared() < 1e-10f)
			return FromTo(Vector3.UnitZ, z);
		x = Vector3.Normalize(x);
		var y = Vector3.Cross(z, x);
		return Quaternion.CreateFromRotationMatrix(new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
	}

	/// <summary>Returns the shortest rotation from one direction to another.</summary>
	public static Quaternion FromTo(Vector3 from, Vector3 to)
	{
		if (from.LengthSquared() < 1e-12f || to.LengthSquared() < 1e-12f)
			return Quaternion.Identity;

		Vector3 a = Vector3.Normalize(from), b = Vector3.Normalize(to);
		var dot = Vector3.Dot(a, b);
		if (dot < -0.99999f)
		{
			var axis = Vector3.Cross(MathF.Abs(a.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY, a);
			return Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.PI);
		}
		var cross = Vector3.Cross(a, b);
		return Quaternion.Normalize(new(cross, 1 + dot));
	}

	/// <summary>Returns a rotation around an axis by an angle in degrees.</summary>
	public static Quaternion Around(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * ToRadians);

	/// <summary>Returns the angle between two directions, in degrees.</summary>
	public static float Angle(Vector3 a, Vector3 b)
	{
		var length = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
		return length < 1e-12f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / length, -1, 1)) / ToRadians;
	}
}
