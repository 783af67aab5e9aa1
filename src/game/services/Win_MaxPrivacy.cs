using Engine;

namespace ZT4.Client;

/// <summary>
/// Asks for the player's age group and for consent to data collection. Opening the window already saves the default answers, so the player
/// is only asked once.
/// </summary>
public sealed class Win_MaxPrivacy : UIWindowBase
{
	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.Get<Text>("TitleText")!.Value = TextManager.Instance[Texts.Privacy];
		Node.Get<Text>("RistrictedUserText")!.Value = TextManager.Instance["TXT_AppLovin_adult"];
		Node.Get<Text>("UserConsentText")!.Value = TextManager.Instance["TXT_AppLovin_information"];
		Node.Get<Text>("AcceptText")!.Value = TextManager.Instance["TXT_PremissionAccept"];
		Node.Get<Button>("AcceptButton")!.SetClick(CloseWindow);
		Node.Get<Button>("RistrictedUserButton")!.SetClick(() => RestrictedUser(!Archive.IsAgeRestrictedUser()));
		Node.Get<Button>("UserConsentButton")!.SetClick(() => UserConsent(!Archive.HasUserConsent()));
		RestrictedUser(Archive.IsAgeRestrictedUser());
		UserConsent(Archive.HasUserConsent());
	}

	void RestrictedUser(bool isNotAdult)
	{
		Show("RistrictedUserButton", !isNotAdult);
		Archive.SetIsAgeRestrictedUser(isNotAdult);
	}

	void UserConsent(bool hasConsent)
	{
		Show("UserConsentButton", hasConsent);
		Archive.SetHasUserConsent(hasConsent);
	}

	void Show(string name, bool on)
	{
		var button = Node.FindChildRecursive(name)!;
		button.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(on ? "UI/Settings/Button_switch02" : "UI/Settings/Button_switch03");
	}
}
