/*
 * Fills a confirmation dialog from the array that Open packs and OnOpen reads back by position:
 * number id, jersey id, callback. Confirming closes the dialog, runs the callback and then raises
 * the NumberPrinted event.
 */
namespace ZT4.Client;

/// <summary>Asks for confirmation before a jersey number is printed on a jersey or shorts.</summary>
public sealed class PrintConfirmTipPanel : UIWindowBase
{
	public static void Open(uint numberId, uint jerseyId, Action onConfirmed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_PrintNumberConfirm, [numberId, jerseyId, onConfirmed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Both ids must resolve to base data, or OnOpen returns before it sets the texts and
		// buttons.
		if (EquipManager.Instance.GetNumberBaseData(paras.Get<uint>(0)) is not { } number
			|| EquipManager.Instance.GetJerseyBaseData(paras.Get<uint>(1)) is not { } jersey)
			return;
		PrintedNumber.Show(this, number, "NumberBGImage");
		this.SetText("TipText", TextManager.Instance.Fill(Texts.PrintNumberQuestion, (string)TextManager.Instance[jersey.Name]));
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("ConfirmButton", TextManager.Instance[Texts.ConfirmWithOk], () =>
		{
			CloseWindow();
			paras.Get<Action>(2)?.Invoke();
			Events.NumberPrinted(number.Number, number.Rank);
		});
	}
}
