using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the next stadium that the player can unlock, and how many fans they need for it.</summary>
public sealed class NextStadium : Component
{
	StadiumItem? next;

	/// <summary>
	/// Shows the next stadium that the player can unlock. A new stadium stays visible here until the hub has announced it.
	/// </summary>
	public void Show(int fans)
	{
		// Skip the last stadium in the list, because it isn't playable.
		next = StadiumManager.Instance.StadiumItems.SkipLast(1).ElementAtOrDefault(DataCenter.Instance.AnnouncedStadium);
		Node.Active = next != null;
		if (next == null)
			return;
		this.SetPicture("Picture", StadiumManager.Instance.GetStadiumBgPath(next.Id));
		Node.Get<Text>("Name")!.Value = TextManager.Instance[next.Name];
		ShowFans(fans);
	}

	/// <summary>Animates the progress bar when the player has won or lost fans.</summary>
	public void AnimateFans(int from, int to, float seconds, float after)
	{
		Show(from);
		if (next != null)
			Tween.Value(from, to, seconds, fans => ShowFans((int)MathF.Round(fans)), Node).After(after);
	}

	/// <summary>Whether the shown stadium is unlocked, so that the hub is about to announce it.</summary>
	public bool IsUnlocked(int fans) => next != null && (fans >= next.FansRequirement || next.Id <= DataCenter.Instance.UnlockedMaxStaNum);

	void ShowFans(int fans)
	{
		var (numbers, needed) = (GetValueHelper.Instance, Math.Max(1, (int)next!.FansRequirement));
		var unlocked = IsUnlocked(fans);
		Node.Get<Image>("Fill")!.FillAmount = (float)fans / needed;
		this.SetShown("Lock", !unlocked);
		Node.Get<Text>("Fans")!.Value = unlocked ? TextManager.Instance.Fill(Texts.StadiumUnlocked, next.Id)
			: $"{numbers.GetValue(fans)} / {numbers.GetValue(needed)}";
	}
}
