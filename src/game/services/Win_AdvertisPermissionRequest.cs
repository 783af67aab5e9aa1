using Engine;

namespace ZT4.Client;

/// <summary>Asks the player once whether ads may be personalised.</summary>
public sealed class Win_AdvertisPermissionRequest : UIWindowBase
{
	const string Accept = "Accept";

	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ShowTitle(Node.Get<LinkImageText>("TitleText")!, TextManager.Instance[Texts.Privacy]);
		Node.Get<Text>("conTentText")!.Value = TextManager.Instance["TXT_privacy"];
		Node.Get<Text>("cancelButtonText")!.Value = TextManager.Instance[Texts.Cancel];
		Node.Get<Text>("AcceptText")!.Value = TextManager.Instance["TXT_PremissionAccept"];
		Node.Get<Button>("CancelButton")!.SetClick(() => Answer("NotAccept"));
		Node.Get<Button>("AcceptButton")!.SetClick(() => Answer(Accept));
	}

	/// <summary>Shows the window's title. If the game has a privacy policy, the title links to it.</summary>
	static void ShowTitle(LinkImageText title, string text)
	{
		title.Value = Partners.Instance.Url("privacy") is { } page ? $"<a href={page}>{text}</a>" : text;
		title.onHrefClick += Device.OpenUrl;
	}

	void Answer(string answer)
	{
		Archive.SetAdvertisePermission(answer);
		Archive.SetHasUserConsent(answer == Accept);
		CloseWindow();
	}
}
