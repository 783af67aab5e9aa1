using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player link their account to a social network, and shows the reward for it.</summary>
public sealed class Win_SecureAccount : UIWindowBase
{
	const int RewardDiamonds = 10;

	/// <summary>Shows how many diamonds the player gets for linking their first account.</summary>
	public static void ShowReward() => RewardFlight.Show([new(ECSIndexHelper.Instance.GetDiamondGlobalId(), RewardDiamonds)]);

	/// <param name="startsLogin">Whether to start the login immediately</param>
	public static void Open(bool startsLogin) => ViewManager.Instance.OpenWindow(WindowID.Win_SecureAccount, [startsLogin]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		foreach (var name in (ReadOnlySpan<string>)["CloseBtn1", "CloseBtn2"])
			this.SetButton(name, null, CloseWindow);
		this.SetButton("FacebookBtn", null, Bind);
		if (paras.Get<bool>(0))
			Bind();
	}

	static void Bind() => SocialLogin.Login(AccontType.FaceBook,
		static (token, name) => Game.Instance.SendExternalMsg(new BindFacebookMsg { Id = token, Name = name }));

	public override void ReciveMessage(IMessage message)
	{
		if (message is not BindFacebookMsg { Success: true })
			return;
		CloseWindow();
		ShowReward();
	}
}
