using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the next stadium that the player can unlock, and how many fans they need for it.</summary>
public sealed class NextStadium : Component
{
	StadiumItem? nextStadium;

	/// <summary>
	/// Shows the next stadium that the player can unlock. A new stadium stays visible here until the hub has announced it.
	/// </summary>
	public void Show(int fans)
	{
		// Skip the last stadium in the list, because it isn't playable.
		nextStadium = StadiumManager.Instance.StadiumItems.SkipLast(1).ElementAtOrDefault(DataCenter.Instance.AnnouncedStadium);
		Node.Active = nextStadium != null;
		if (nextStadium == null)
			return;
		this.SetSprite("Picture", StadiumManager.Instance.GetStadiumBgPath(nextStadium.Id));
		Node.Get<Text>("Name")!.Value = TextManager.Instance[nextStadium.Name];
		ShowFans(fans);
	}

	/// <summary>Animates the progress bar when the player has won or lost fans.</summary>
	public void AnimateFans(int from, int to, float seconds, float delay)
	{
		Show(from);
		if (nextStadium != null)
			Tween.Value(from, to, seconds, fans => ShowFans((int)MathF.Round(fans)), Node).After(delay);
	}

	/// <summary>Whether the shown stadium is unlocked, so that the hub is about to announce it.</summary>
	public bool IsUnlocked(int fans) =>
		nextStadium != null && (fans >= nextStadium.FansRequirement || nextStadium.Id <= DataCenter.Instance.UnlockedMaxStaNum);

	void ShowFans(int fans)
	{
		var (formatter, needed) = (GetValueHelper.Instance, Math.Max(1, (int)nextStadium!.FansRequirement));
		var unlocked = IsUnlocked(fans);
		Node.Get<Image>("Fill")!.FillAmount = (float)fans / needed;
		this.SetShown("Lock", !unlocked);
		Node.Get<Text>("Fans")!.Value = unlocked ? TextManager.Instance.Fill(Texts.StadiumUnlocked, nextStadium.Id)
			: $"{formatter.GetValue(fans)} / {formatter.GetValue(needed)}";
	}
}
