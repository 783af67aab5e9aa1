/*
 * Links the Part values of facial features to the fields of a face, so that looks can be read and
 * changed by part. Parts lists the pairs and Set writes one of them, so a new feature must be
 * added to both.
 */
using Zt4Proto;

namespace Server;

static class FaceExtensions
{
	/// <summary>
	/// The array holds copies of the looks, so changing it doesn't change the face.
	/// </summary>
	public static (Part Part, uint Look)[] Parts(this UsingBaseAppearance face) =>
	[
		(Part.SkinColor, face.SkinColor),
		(Part.HairDecorate, face.HairDecorate),
		(Part.Eyes, face.Eyes),
		(Part.EyesDecorate, face.EyesDecorate),
		(Part.Mouth, face.Mouth),
		(Part.Beard, face.Beard),
		(Part.FaceTattoo, face.FaceTattoo),
	];

	/// <returns>False if the part isn't a facial feature</returns>
	public static bool Set(this UsingBaseAppearance face, Part part, uint look)
	{
		switch (part)
		{
			case Part.SkinColor: face.SkinColor = look; return true;
			case Part.HairDecorate: face.HairDecorate = look; return true;
			case Part.Eyes: face.Eyes = look; return true;
			case Part.EyesDecorate: face.EyesDecorate = look; return true;
			case Part.Mouth: face.Mouth = look; return true;
			case Part.Beard: face.Beard = look; return true;
			case Part.FaceTattoo: face.FaceTattoo = look; return true;
			default: return false;
		}
	}
}
