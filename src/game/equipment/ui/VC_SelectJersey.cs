using Base;
using Engine;

namespace ZT4.Client;

/// <summary>A jersey or shorts on which the player can print a number.</summary>
public sealed class VC_SelectJersey : Component
{
	/// <summary>
	/// The value that the click callback receives if the jersey already has a number. The player must then confirm that they want to
	/// replace it.
	/// </summary>
	internal const string Replace = "Replace";

	public uint JerseyId { get; private set; }

	public void Show(uint jerseyId, uint numberId, Action<string, uint> clickAction)
	{
		JerseyId = jerseyId;
		if (EquipManager.Instance.GetJerseyBaseData(jerseyId) is not { } jersey)
			return;
		Node.Active = true;
		var record = EquipManager.Instance.GetJerseyRecord(jerseyId);
		this.SetShown("SelectedIcon", record is { Equiped: true });
		this.SetText("NameText", TextManager.Instance[jersey.Name]);
		this.SetSprite("JerseyIcon", JerseyHelper.GetIconPath(jersey));
		PrintedNumber.Show(this, NumberHelper.NumberBaseData(record));
		if (Get<Button>() is not { } button)
			return;
		button.Interactable = record?.NumberId != numberId;
		button.SetClick(() =>
		{
			var printed = EquipManager.Instance.GetJerseyRecord(jerseyId)?.NumberId ?? 0;
			if (printed == numberId)
				Log.Error("[SelectJersey] 重复印号");
			else
				clickAction(printed != 0 ? Replace : "", jerseyId);
		});
	}
}
