/*
 * Holds one id for each of seven face and body parts, which getNum and setNum read and replace by
 * Part. copyFromProto and ToProto carry the same ids from and to the protocol message, so a
 * further part needs a property and an entry in all four methods.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The player's skin colour, hairstyle and other parts of the face and body.</summary>
public sealed class UsingBaseAppearance
{
	public uint skinColor_num { get; private set; }
	public uint hair_num { get; private set; }
	public uint eyes_num { get; private set; }
	public uint eyesDecorate_num { get; private set; }
	public uint mouth_num { get; private set; }
	public uint beard_num { get; private set; }
	public uint face_tattoo_num { get; private set; }

	/// <summary>
	/// A part outside the face and body, such as Jersey, gives 0, just like an id that was never
	/// set.
	/// </summary>
	public uint getNum(Part part) => part switch
	{
		Part.SkinColor => skinColor_num,
		Part.HairDecorate => hair_num,
		Part.Eyes => eyes_num,
		Part.EyesDecorate => eyesDecorate_num,
		Part.Mouth => mouth_num,
		Part.Beard => beard_num,
		Part.FaceTattoo => face_tattoo_num,
		_ => 0,
	};

	public void setNum(Part part, uint replacedId)
	{
		// Other parts match no case, so the call changes nothing.
		switch (part)
		{
			case Part.SkinColor: skinColor_num = replacedId; break;
			case Part.HairDecorate: hair_num = replacedId; break;
			case Part.Eyes: eyes_num = replacedId; break;
			case Part.EyesDecorate: eyesDecorate_num = replacedId; break;
			case Part.Mouth: mouth_num = replacedId; break;
			case Part.Beard: beard_num = replacedId; break;
			case Part.FaceTattoo: face_tattoo_num = replacedId; break;
		}
	}

	public void copyFromProto(Zt4Proto.UsingBaseAppearance? message)
	{
		// A null message keeps the current ids instead of resetting them to 0.
		if (message == null)
			return;
		skinColor_num = message.SkinColor;
		hair_num = message.HairDecorate;
		eyes_num = message.Eyes;
		eyesDecorate_num = message.EyesDecorate;
		mouth_num = message.Mouth;
		beard_num = message.Beard;
		face_tattoo_num = message.FaceTattoo;
	}

	public Zt4Proto.UsingBaseAppearance ToProto() => new()
	{
		SkinColor = skinColor_num,
		HairDecorate = hair_num,
		Eyes = eyes_num,
		EyesDecorate = eyesDecorate_num,
		Mouth = mouth_num,
		Beard = beard_num,
		FaceTattoo = face_tattoo_num,
	};
}
