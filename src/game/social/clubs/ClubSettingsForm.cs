using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A form that edits a club's description and its rules for new members.</summary>
public sealed class ClubSettingsForm : Component
{
	const int MaxFansDigits = 6;

	static readonly (string Key, JoinSwitch Rule)[] rules =
		[("UnlimitedButton", JoinSwitch.JoinOn), ("ConfirmButton", JoinSwitch.JoinNeedApproval), ("CloseButton", JoinSwitch.JoinOff)];

	ClubRecord club = new();
	Action onUpdated = static () => { };
	bool isBound;

	InputField DescriptionField => Node.Get<InputField>("DescribeInputField")!;

	InputField FansField => Node.Get<InputField>("FansNeededInputField")!;

	/// <summary>Starts to edit a club's description and its rules for new members.</summary>
	/// <param name="record">The data of a new club, or a copy of an existing club's data. The form writes all changes to it</param>
	/// <param name="canClose">Whether to show the option that closes the club to new members</param>
	public void Edit(ClubRecord record, bool canClose, Action? onUpdated = null)
	{
		(club, this.onUpdated) = (record, onUpdated ?? this.onUpdated);
		if (!isBound)
			foreach (var field in (ReadOnlySpan<InputField>)[DescriptionField, FansField])
				field.Ended += _ => SaveAndNotify();
		isBound = true;
		foreach (var (key, rule) in rules)
			this.SetButton(key, null, () =>
			{
				club.JoinSwitch = rule;
				ShowRule();
				this.onUpdated();
			});
		this.SetShown("CloseButton", canClose);
		DescriptionField.CharacterLimit = DataCenter.Instance.Login.clubConfigMsg?.ClubDescLength ?? 0;
		DescriptionField.Value = club.NoticeBoard;
		FansField.CharacterLimit = MaxFansDigits;
		FansField.Validate = static (_, _, character) => char.IsAsciiDigit(character) ? character : '\0';
		FansField.Value = FormatNumber(club.JoinCondition);
		ShowRule();
	}

	void SaveAndNotify()
	{
		SaveToRecord();
		onUpdated();
	}

	static string FormatNumber(int fans) => fans.ToString(CultureInfo.InvariantCulture);

	void ShowRule()
	{
		foreach (var (key, rule) in rules)
		{
			Node.Get<Image>(key)!.Sprite = ResourceManager.Instance.Load<Sprite>(rule == club.JoinSwitch ? "UI/kit/tile-on" : "UI/kit/tile");
			Node.Get<Button>(key)!.Label!.Colour = Styles.Colour(rule == club.JoinSwitch ? "night" : "white");
		}
	}

	/// <summary>Copies the club's description and the required number of fans from the form to the club's data.</summary>
	public void SaveToRecord()
	{
		club.NoticeBoard = DescriptionField.Value.Trim();
		if (int.TryParse(FansField.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var fans))
			club.JoinCondition = fans;
		FansField.Value = FormatNumber(club.JoinCondition);
	}
}
