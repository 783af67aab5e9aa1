/*
 * Fills one store page with the packs from IapPackManager.OnSale and keeps a countdown running
 * while the page is visible. OnOtherShow compares the selected part with this view's own part, and
 * fills the list only on the first visit or when needRefresh is set. Pack messages that arrive
 * while the page is hidden only set that flag.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the daily or weekly packs, and the time until they're replaced with new ones.</summary>
public sealed class CyclePackStore : ViewComponetBase, IStoreView
{
	const string CellTemplate = "UIPrefab/ViewComponet/Store/NewStore/VC_CyclePack";

	const int ColourCount = 4;

	bool init, needRefresh, showing;

	public StorePart part { get; set; }

	bool IsDaily => part == StorePart.DailyPackStore;

	public void OnOtherShow(StorePart part)
	{
		showing = part == this.part;
		StorePage.Show(Node, showing);
		if (!showing)
			return;
		if (!init || needRefresh)
			Refresh();
		init = true;
		UpdateCountDown();
	}

	/// <summary>Updates the list of daily or weekly packs.</summary>
	public void Refresh()
	{
		needRefresh = false;
		if (Node.GetBelow<ScrollRect>()?.Content is not { } list)
			return;
		var (colour, packName) = (-1, "");
		// The colour changes whenever the name differs from the previous pack's, so equal names
		// must be adjacent: A, A, B gives 0, 0, 1, and a fifth group starts again at 0.
		CellList.Fill<VC_CyclePack, IapCyclePackConfg>(list, CellTemplate, IapPackManager.Instance.OnSale(IsDaily), (cell, pack) =>
		{
			// Give packs with the same name the same colour.
			if (pack.Name != packName)
				colour = (colour + 1) % ColourCount;
			packName = pack.Name;
			cell.SetParams(pack, colour);
		});
		CellList.FitWidth(list);
	}

	void UpdateCountDown()
	{
		if (Node.Parent?.Child("CountDownBox")?.Get<Text>("CountDownText") is { } text)
			text.Value = IsDaily ? TimeHelper.GetCountDownTomorrow() : TimeHelper.GetCountDownNextWeek();
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		// The countdown text lies outside this page, under its parent, so a hidden page mustn't
		// write to it.
		if (showing && Timer.UpdateSeconds)
			UpdateCountDown();
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not (IapCycelPackRecordMsg or IapCyclePackRecordUpdateMsg))
			return;
		needRefresh = true;
		if (showing)
			Refresh();
	}
}
