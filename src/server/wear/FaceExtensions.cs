using Zt4Proto;

namespace Server;

static class FaceExtensions
{
	/// <returns>False for a part that no face has.</returns>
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
