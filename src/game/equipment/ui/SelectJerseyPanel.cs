using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player select the jersey or shorts on which to print a number.</summary>
public sealed class SelectJerseyPanel : SideWindow
{
	const string CellTemplate = "UIPrefab/ViewComponet/Equipment/VC_SelectJersey";

	const float MoveTime = 0.35f;

	readonly List<Node> cells = [];
	uint numberId;

	static EquipManager Equip => EquipManager.Instance;

	public static void Open(uint numberId) => ViewManager.Instance.OpenWindow(WindowID.Win_SelectJersey, [numberId]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		numberId = paras.Get<uint>(0);
		if (Equip.GetJerseyNumberRecord(numberId) == null)
			return;
		ZT4.ObjectPool.Instance.RegisterType(PoolType.SelectJerseyPrefab, ResourceManager.Instance.Load<Node>(CellTemplate), 4);
		FillAll();
		this.SetButton("JerseyButton", null, () => ScrollTo(1));
		this.SetButton("ShortsButton", null, () => ScrollTo(0));
		if (Node.GetBelow<ScrollRect>() is not { } scroll)
			return;
		scroll.Changed += scrollPosition => HighlightTab(scrollPosition.Y);
		HighlightTab(1);
	}

	void Fill(string gridName, Part part)
	{
		var (list, index) = (Node.FindChildRecursive(gridName)!, 0);
		foreach (var record in Equip.GetJerseys(part).OrderByDescending(j => j.JerseyId))
		{
			if (index == list.Children.Count)
			{
				if (ZT4.ObjectPool.Instance.Get(PoolType.SelectJerseyPrefab) is not { } cell)
					return;
				cell.SetParent(list, keepWorldPose: false);
				cells.Add(cell);
			}
			list.Children[index++].Get<VC_SelectJersey>()!.Show(record.JerseyId, numberId, Confirm);
		}
	}

	/// <summary>Updates the list, for example after the player has got a new jersey or a jersey number has expired.</summary>
	public override void OnStateChanged()
	{
		if (Equip.GetJerseyNumberRecord(numberId) != null)
			FillAll();
	}

	void FillAll()
	{
		Fill("Jerseys", Part.Jersey);
		Fill("Shorts", Part.Shorts);
	}

	void Confirm(string kind, uint jerseyId)
	{
		if (kind == VC_SelectJersey.Replace)
			ReplaceConfirmTipPanel.Open(numberId, jerseyId, Print);
		else
			PrintConfirmTipPanel.Open(numberId, jerseyId, Print);

		void Print()
		{
			CloseWindow();
			// Some numbers expire. If the selected one has just expired, don't print it, and keep the number that's already on the jersey.
			if (!SelectNumberPanel.CanPrint(numberId))
			{
				Win_SystemTip.Open(TextManager.Instance["TXT_Special number_Expired"]);
				return;
			}
			// Remove the old jersey number without waiting for the server's response, so that the new one can be printed immediately.
			Equip.TakeDownNumber(jerseyId);
			Equip.PrintNumber(jerseyId, numberId);
		}
	}

	void ScrollTo(float position)
	{
		if (Node.GetBelow<ScrollRect>() is { } scroll)
			Tween.Value(scroll.NormalizedPosition.Y, position, MoveTime, y => scroll.NormalizedPosition = new(0, y), scroll.Node);
	}

	void HighlightTab(float scrollPosition)
	{
		Node.FindChildRecursive("JerseyButton")!.FindChildRecursive("LineMaskImage")!.Active = scrollPosition > 0.5f;
		Node.FindChildRecursive("ShortsButton")!.FindChildRecursive("LineMaskImage")!.Active = scrollPosition <= 0.5f;
	}

	public override void OnClose()
	{
		base.OnClose();
		foreach (var cell in cells)
			ZT4.ObjectPool.Instance.Release(PoolType.SelectJerseyPrefab, cell);
		cells.Clear();
	}
}
