using System.Runtime.CompilerServices;
using System.Text.Json;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Prints jersey numbers and shows light effects on clothes.
partial class BuildAvatarCharacter
{
	/// <summary>Clothes on which no jersey number can be printed.</summary>
	static readonly string[] conflictModels =
	[
		"mesh_clothup_knight", "mesh_clothup_rat", "king_high_clothup", "king_low_clothup", "mesh_clothdown_knight", "mesh_clothdown_rat",
		"king_high_clothdown", "king_low_clothdown", "Ox_year_clothdown", "Ox_year_clothup", "White_pawns_clothdown", "White_pawns_clothup",
		"cup_a_clothup", "cup_a_clothdown", "mesh_cowboy_clothup", "mesh_cowboy_clothdown", "mesh_clothup_moon", "mesh_clothdown_moon",
		"mesh_clothup_halloween", "mesh_clothdown_halloween", "mesh_clothup_Christmas2021", "mesh_clothdown_Christmas2021",
		"mesh_clothup_tiger2021", "mesh_clothdown_tiger2021", "mesh_plague_clothup", "mesh_plague_clothdown", "mesh_clothdown_space_suit",
		"mesh_clothup_space_suit", "mesh_Goblins_clothup", "mesh_Goblins_clothdown", "mesh_cup_b_clothup", "mesh_cup_b_clothdown",
		"Christmas2022_clothup", "Christmas2022_clothdown", "mesh_Rabbit2022_clothup", "mesh_Rabbit2022_clothdown", "SM_Springsuit_clothup",
		"SM_Springsuit_clothdown", "AD_clothup", "AD_clothdown", "summer_clothup", "summer_clothdown", "moon2023_clothup", "moon2023_clothdown",
		"explorer_clothup", "explorer_clothdown", "Christmas2023_clothup", "Christmas2023_clothdown", "long_clothup", "long_clothdown",
		"mushroom_clothup", "mushroom_clothdown",
	];

	static Dictionary<string, float[]>? printAreas;

	/// <summary>Maps each texture with a printed jersey number to the original texture without the number.</summary>
	readonly ConditionalWeakTable<Texture, Texture> unprintedTextures = [];

	Node? numberFXDummy;

	/// <param name="numberIds">The IDs of the jersey numbers to print on the jersey and on the shorts; 0 for none</param>
	public void PrintNumber(uint[] numberIds)
	{
		if (Array.TrueForAll(numberIds, static n => n == 0))
		{
			SetNumberFX(-1, -1, false, false);
			return;
		}
		int rank = -1, special = -1;
		var conflicts = new bool[2];
		for (var i = 0; i < numberIds.Length; i++)
		{
			var part = i == 0 ? Part.Jersey : Part.Shorts;
			if (CheckPrintNumberConflict(part))
				conflicts[i == 0 ? 0 : 1] = true;
			else if (EquipManager.Instance.GetNumberBaseData(numberIds[i]) is { } number)
			{
				rank = Math.Max(rank, number.Rank);
				special = number.Special ? number.Number : special;
				Print(number, part);
			}
		}
		SetNumberFX(rank, special, conflicts[0], conflicts[1]);
	}

	/// <summary>
	/// Prints a jersey number on either the jersey or the shorts. If the player has a valuable jersey number, also adds sparks and moving
	/// light to the clothes.
	/// </summary>
	public void PrintNumber(uint[] numberIds, uint onlyPrintNumber, Part part)
	{
		int rank = -1, special = -1;
		foreach (var id in numberIds)
			if (EquipManager.Instance.GetNumberBaseData(id) is { } wornNumber)
			{
				rank = Math.Max(rank, wornNumber.Rank);
				special = wornNumber.Special ? wornNumber.Number : special;
			}
		if (CheckPrintNumberConflict(part) || EquipManager.Instance.GetNumberBaseData(onlyPrintNumber) is not { } number)
			return;
		Print(number, part);
		SetNumberFX(rank, special, false, false);
	}

	public bool CheckPrintNumberConflict(Part part) => IsWearing(GetDummyName(part), conflictModels);

	void Print(JerseyNumberBaseData number, Part part)
	{
		if (EquipManager.Instance.GetAppearance(number.AppearanceId)?.GetTextureResPath() is not [var path, ..]
			|| Assets.Load<Texture>(path) is not { } digits
			|| skeleton?.Child(GetDummyName(part))?.GetBelow<MeshRenderer>() is not { } garment)
			return;
		if ((garment.Texture ?? Assets.Load<Texture>(garment.TexturePath ?? "")) is not { } currentTexture)
			return;
		// Print the new jersey number on the original texture. Otherwise, the previous number would stay visible.
		var source = unprintedTextures.TryGetValue(currentTexture, out var original) ? original : currentTexture;
		var printed = CreatePrintedTexture(source, digits, part == Part.Jersey ? ["back", "front"] : ["shorts"]);
		unprintedTextures.Add(printed, source);
		garment.Texture = printed;
	}

	static Texture CreatePrintedTexture(Texture cloth, Texture digits, string[] areaNames)
	{
		printAreas ??= JsonSerializer.Deserialize<Dictionary<string, float[]>>(
			Assets.Load<string>("CharacterCustomization/Player/Textures/print")!)!;
		return new(cloth.Width, cloth.Height, _ => Print(cloth, digits, areaNames))
			{ Name = cloth.Name, Wrap = cloth.Wrap, Mipmaps = cloth.Mipmaps };
	}

	static PixelBlock Print(Texture cloth, Texture digits, string[] areaNames)
	{
		var printed = cloth.Copy();
		using var number = digits.Copy();
		Span<byte> targetPixels = printed.Bytes, digitPixels = number.Bytes;
		foreach (var areaName in areaNames)
		{
			var area = printAreas![areaName];
			int left = (int)(area[0] * cloth.Width), top = (int)(area[1] * cloth.Width), size = (int)(area[2] * cloth.Width);
			for (var y = 0; y < size && top + y < cloth.Height; y++)
				for (var x = 0; x < size && left + x < cloth.Width; x++)
				{
					var digit = digitPixels.Slice((y * digits.Height / size * digits.Width + x * digits.Width / size) * 4, 4);
					var pixel = targetPixels.Slice(((top + y) * cloth.Width + left + x) * 4, 4);
					for (var c = 0; c < 3; c++)
						pixel[c] = (byte)((digit[c] * digit[3] + pixel[c] * (255 - digit[3])) / 255);
				}
		}
		// The mipmaps don't contain the jersey number yet, so create them again.
		if (cloth.Mipmaps)
			Bitmaps.AddMipmaps(targetPixels, cloth.Width, cloth.Height);
		return printed;
	}

	/// <summary>Shows sparks and moving light on clothes with a valuable jersey number.</summary>
	/// <param name="specialType">The jersey number if it is a special one, otherwise -1</param>
	public void SetNumberFX(int rank, int specialType, bool jerseyConflict, bool shortConflict)
	{
		numberFXDummy?.DestroyChildren();
		foreach (var garment in Garments(false, false))
			garment.Colours.Remove("flow");
		if (rank < 1 || rank > (specialType > 0 ? 6 : 5))
			return;
		if (Application.HardwareQuality() != HardwareQuality.Low && numberFXDummy != null)
			Assets.Spawn($"Effects/NumberEffects/Effect_{(specialType > 0 ? "Spe1" : "")}Lvel{rank}", numberFXDummy);
		if (Assets.Load<string>($"Effects/NumberEffects/numberfx{rank}") is not { } effectJson)
			return;
		var colour = Colour.Parse(JsonDocument.Parse(effectJson).RootElement.GetProperty("colour").GetString()!).WithAlpha(0.35f);
		foreach (var garment in Garments(jerseyConflict, shortConflict))
			garment.Colours["flow"] = colour;
	}

	IEnumerable<MeshRenderer> Garments(bool withoutShirt, bool withoutShorts)
	{
		if (!withoutShirt && skeleton?.Child("Dummy_clothup")?.GetBelow<MeshRenderer>() is { } shirt)
			yield return shirt;
		if (!withoutShorts && skeleton?.Child("Dummy_clothdown")?.GetBelow<MeshRenderer>() is { } shorts)
			yield return shorts;
	}

	public void ShowFlowLight(float offset, Part part)
	{
		if (body.Live()?.FindChildRecursive(GetDummyName(part)) is { } worn)
			ShowFlowLight(offset, worn);
	}

	/// <param name="offset">The position of the diagonal stripe of light, as the sum of its X and Y texture coordinates, from 0 to 2</param>
	public static void ShowFlowLight(float offset, Node item)
	{
		foreach (var renderer in item.AllBelow<MeshRenderer>())
			renderer.Floats["sweep"] = offset;
	}

	public void CloseFlowLight()
	{
		if (body.Live() is { } figure)
			CloseFlowLight(figure);
	}

	public static void CloseFlowLight(Node item)
	{
		foreach (var renderer in item.AllBelow<MeshRenderer>())
			renderer.Floats.Remove("sweep");
	}
}
