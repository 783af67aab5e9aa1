using Engine;

namespace ZT4.Client;

/// <summary>Asks once whether advertisements may be chosen for the player.</summary>
public sealed class Win_AdvertisPermissionRequest : UIWindowBase
{
	const string Accept = "Accept";

	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.Get<Text>("TitleText")!.Value = TextManager.Instance["TXT_01106"];
		Node.Get<Text>("conTentText")!.Value = TextManager.Instance["TXT_privacy"];
		Node.Get<Text>("cancelButtonText")!.Value = TextManager.Instance["TXT_00357"];
		Node.Get<Text>("AcceptText")!.Value = TextManager.Instance["TXT_PremissionAccept"];
		Node.Get<Button>("CancelButton")!.SetClick(() => Answer("NotAccept"));
		Node.Get<Button>("AcceptButton")!.SetClick(() => Answer(Accept));
	}

	void Answer(string answer)
	{
		Archive.SetAdvertisePermission(answer);
		// The next question begins with what he has just said.
		Archive.SetHasUserConsent(answer == Accept);
		CloseWindow();
	}
}
