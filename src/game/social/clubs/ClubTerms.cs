using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A form that edits a club's description and its rules for new members.</summary>
public sealed class ClubTerms : Component
{
	const int Digits = 6;

	static readonly (string Key, JoinSwitch Rule)[] rules =
		[("UnlimitedButton", JoinSwitch.JoinOn), ("ConfirmButton", JoinSwitch.JoinNeedApproval), ("CloseButton", JoinSwitch.JoinOff)];

	ClubRecord club = new();
	Action updated = static () => { };
	bool isBound;

	InputField DescriptionField => Node.Get<InputField>("DescribeInputField")!;

	InputField Fans => Node.Get<InputField>("FansNeededInputField")!;

	/// <summary>Starts to edit a club's description and its rules for new members.</summary>
	/// <param name="record">The data of a new club, or a copy of an existing club's data. The form writes all changes to it</param>
	/// <param name="mayClose">Whether to show the option that closes the club to new members</param>
	public void Edit(ClubRecord record, bool mayClose, Action? show = null)
	{
		(club, updated) = (record, show ?? updated);
		if (!isBound)
			foreach (var field in (ReadOnlySpan<InputField>)[DescriptionField, Fans])
				field.Ended += _ => ReadAndShow();
		isBound = true;
		foreach (var (key, rule) in rules)
			this.SetButton(key, null, () =>
			{
				club.JoinSwitch = rule;
				ShowRule();
				updated();
			});
		this.SetShown("CloseButton", mayClose);
		DescriptionField.CharacterLimit = DataCenter.Instance.Login.clubConfigMsg?.ClubDescLength ?? 0;
		DescriptionField.Value = club.NoticeBoard;
		Fans.CharacterLimit = Digits;
		Fans.Validate = static (_, _, character) => char.IsAsciiDigit(character) ? character : '\0';
		Fans.Value = Number(club.JoinCondition);
		ShowRule();
	}

	void ReadAndShow()
	{
		Read();
		updated();
	}

	static string Number(int fans) => fans.ToString(CultureInfo.InvariantCulture);

	void ShowRule()
	{
		foreach (var (key, rule) in rules)
		{
			Node.Get<Image>(key)!.Sprite = ResourceManager.Instance.Load<Sprite>(rule == club.JoinSwitch ? "UI/kit/tile-on" : "UI/kit/tile");
			Node.Get<Button>(key)!.Label!.Colour = Styles.Colour(rule == club.JoinSwitch ? "night" : "white");
		}
	}

	/// <summary>Copies the club's description and the required number of fans from the form to the club's data.</summary>
	public void Read()
	{
		club.NoticeBoard = DescriptionField.Value.Trim();
		if (int.TryParse(Fans.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var fans))
			club.JoinCondition = fans;
		Fans.Value = Number(club.JoinCondition);
	}
}
