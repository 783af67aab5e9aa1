using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The stadium that opens next, and how far the player's fans have come towards it.</summary>
public sealed class NextStadium : Component
{
	StadiumItem? next;

	/// <summary>Out of sight when there is none left. The list ends with one that nobody plays in.</summary>
	public void Show(int fans)
	{
		next = StadiumManager.Instance.StadiumItems.SkipLast(1).ElementAtOrDefault(DataCenter.Instance.UnlockedMaxStaNum);
		Node.Active = next != null;
		if (next == null)
			return;
		this.SetPicture("Picture", StadiumManager.Instance.GetStadiumBgPath(next.Id));
		Node.Get<Text>("Name")!.Value = TextManager.Instance[next.Name];
		ShowFans(fans);
	}

	/// <summary>Lets the bar grow from one number of fans to another.</summary>
	public void AnimateFans(int from, int to, float seconds, float after)
	{
		Show(from);
		if (next != null)
			Tween.Value(from, to, seconds, fans => ShowFans((int)MathF.Round(fans)), Node).After(after);
	}

	void ShowFans(int fans)
	{
		var (numbers, needed) = (GetValueHelper.Instance, Math.Max(1, (int)next!.FansRequirement));
		Node.Get<Image>("Fill")!.FillAmount = (float)fans / needed;
		this.SetShown("Lock", fans < needed);
		// Who plays on at once has not been in the hub, which celebrates it.
		Node.Get<Text>("Fans")!.Value = fans >= needed ? TextManager.Instance.Fill(Texts.StadiumUnlocked, DataCenter.Instance.UnlockedMaxStaNum + 1)
			: $"{numbers.GetValue(fans)} / {numbers.GetValue(needed)}";
	}
}
