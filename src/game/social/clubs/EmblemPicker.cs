using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player choose the symbol, the background and the colours of a club emblem.</summary>
public sealed class EmblemPicker : Component
{
	static readonly string[] rows = ["Grounds", "Signs", "GroundColours", "SignColours"];

	static string[] colours = [];

	ClubRecord club = new();
	Action onUpdated = static () => { };

	/// <summary>Starts to edit a club emblem.</summary>
	/// <param name="record">The data of a new club, or a copy of an existing club's data. The emblem is written to it</param>
	public void Edit(ClubRecord record, Action onUpdated)
	{
		(club, this.onUpdated) = (record, onUpdated);
		foreach (var row in rows)
			Fill(row);
		Refresh();
	}

	/// <summary>Creates a random emblem for a new club. The symbol and the background always have different colours.</summary>
	public static void Randomize(ClubRecord club)
	{
		foreach (var row in rows)
			SetChoice(club, row,
				Chance.Visual.GetItems([.. Choices(row).Where(choice => row != "SignColours" || choice != club.Flag2Color)], 1)[0]);
	}

	static string[] Choices(string row) => row switch
	{
		"Grounds" => ClubHelper.BackIconList,
		"Signs" => ClubHelper.FrontIconList,
		_ => colours = colours.Length > 0 ? colours : ClubHelper.ReadColours(),
	};

	static string GetChoice(ClubRecord club, string row) => row switch
	{
		"Grounds" => club.Flag2,
		"Signs" => club.Flag1,
		"GroundColours" => club.Flag2Color,
		_ => club.Flag1Color,
	};

	static void SetChoice(ClubRecord club, string row, string value)
	{
		switch (row)
		{
			case "Grounds": club.Flag2 = value; break;
			case "Signs": club.Flag1 = value; break;
			case "GroundColours": club.Flag2Color = value; break;
			default: club.Flag1Color = value; break;
		}
	}

	static bool IsColour(string row) => row.EndsWith("Colours");

	void Fill(string row)
	{
		var (root, choices) = (Node.FindChildRecursive(row)!, Choices(row));
		var cells = root.FindChildRecursive("Cells")!;
		for (var i = 0; i < choices.Length; i++)
		{
			var value = choices[i];
			var cell = UITools.GetItem(cells, i);
			cell.Get<Button>()!.SetClick(() => Choose(row, value));
			var picture = cell.Get<Image>("Picture")!;
			if (IsColour(row))
				picture.Colour = ClubHelper.HexToColor(value);
			else
				picture.Sprite = ResourceManager.Instance.Load<Sprite>("UI/ClubIcons/" + value);
		}
		root.Get<Button>("Left")!.SetClick(() => Step(row, -1));
		root.Get<Button>("Right")!.SetClick(() => Step(row, 1));
	}

	/// <summary>Selects the next or previous symbol, background or colour for the club emblem.</summary>
	void Step(string row, int offset)
	{
		var choices = Choices(row);
		var next = Array.IndexOf(choices, GetChoice(club, row)) + offset;
		Choose(row, choices[next < 0 ? ^1 : next % choices.Length]);
	}

	void Choose(string row, string value)
	{
		SetChoice(club, row, value);
		Refresh();
	}

	void Refresh()
	{
		foreach (var row in rows)
		{
			var cells = Node.FindChildRecursive(row)!.FindChildRecursive("Cells")!.Children;
			var (choices, chosen) = (Choices(row), GetChoice(club, row));
			for (var i = 0; i < choices.Length; i++)
			{
				var cell = cells[i].Get<Image>()!;
				if (IsColour(row))
				{
					cell.Colour = choices[i] == chosen ? Colour.White : Colour.Clear;
					continue;
				}
				cell.Sprite = ResourceManager.Instance.Load<Sprite>(choices[i] == chosen ? "UI/kit/tile-on" : "UI/kit/tile");
				cells[i].Get<Image>("Picture")!.Colour = Styles.Colour(choices[i] == chosen ? "steel" : "pale");
			}
		}
		onUpdated();
	}
}
