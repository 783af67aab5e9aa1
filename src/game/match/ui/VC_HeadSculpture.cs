using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// A player's portrait on the match screens. A dark overlay shows the shooter's remaining time like a clock, and can contain a text.
/// </summary>
public sealed class VC_HeadSculpture : ViewComponetBase
{
	Image mask = null!;
	RawImage headImage = null!;
	Image? headImageBg, emoji;
	Text? maskText;
	Sprite? homePlayerBg, visitPlayerBg;
	bool cacheFlag;

	/// <summary>Counts the portraits that were set or requested. If a requested portrait arrives late, it doesn't replace a newer one.</summary>
	int portraitVersion;

	/// <summary>Whether the dark overlay of the shooter's countdown is visible when the portrait appears.</summary>
	public bool showSculptrueMask { get; set; }

	public HeadSculptureTye headSculptureType { get; set; } = HeadSculptureTye.OtherPlayer;

	void SetUp()
	{
		if (cacheFlag)
			return;

		mask = Node.FindChildRecursive("mask")!.Get<Image>()!;
		headImage = Node.FindChildRecursive("HeadImage")!.Get<RawImage>()!;
		headImageBg = Node.Get<Image>("Frame");
		maskText = Node.Get<Text>("maskText");
		emoji = Node.Get<Image>("Emoji");
		homePlayerBg = ResourceManager.Instance.Load<Sprite>("UI/Common/HomePlayerIcon");
		visitPlayerBg = ResourceManager.Instance.Load<Sprite>("UI/Common/VisitPlayerIcon");
		if (emoji != null)
			emoji.Node.Active = false;
		if (showSculptrueMask)
			mask.FillAmount = 0;
		mask.Node.Active = showSculptrueMask;
		cacheFlag = true;
	}

	public void SetHeadSculpture(Texture? texture)
	{
		SetUp();
		portraitVersion++;
		headImage.Texture = texture;
	}

	/// <summary>Loads a profile picture and shows it, unless another picture was set in the meantime.</summary>
	public void SetHeadSculpture(string path)
	{
		SetHeadSculpture((Texture?)null);
		var requestedVersion = portraitVersion;
		SpritePool.Instance.SetHeadIcon(texture =>
		{
			if (headImage.Live() != null && requestedVersion == portraitVersion)
				SetHeadSculpture(texture);
		}, path, null);
	}

	public void IsMask(bool isMask)
	{
		SetUp();
		mask.Node.Active = isMask;
	}

	public Image GetMask()
	{
		SetUp();
		return mask;
	}

	/// <param name="progress">The fraction of the portrait that the dark overlay doesn't cover, from 0 to 1</param>
	public void SetMaskProgress(float progress)
	{
		SetUp();
		mask.FillAmount = 1 - progress;
	}

	public void SetMaskText(string text)
	{
		if (maskText == null)
			SetUp();
		if (maskText != null)
			maskText.Value = text;
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetUp();
		RefreshHeadImage();
	}

	public override void ReciveMessage(IMessage message)
	{
		SetUp();
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgMyPlayerDateChanged:
				if (((ClientInnerMsg)message).Get<List<PLAYER_DATA>>("propties")?.Contains(PLAYER_DATA.PpHeadicon) == true)
					RefreshHeadImage();
				break;
			case OPCODE_GAME.MsgRecievePlayerprofile or OPCODE_GAME.MsgGetHomeOrVisit:
				RefreshHeadImage();
				break;
		}
	}

	void RefreshHeadImage()
	{
		if (headSculptureType == HeadSculptureTye.OtherPlayer)
			return;

		var isMine = headSculptureType == HeadSculptureTye.MySculpture;
		if (headImageBg != null)
			(headImageBg.Sprite, headImageBg.Colour) = (isMine ? homePlayerBg : visitPlayerBg, EntityGenerator.Instance.KitColour(isMine));
		if (isMine)
			ShowMyHead();
		else
			ShowOppHead();
	}

	void ShowMyHead()
	{
		if (DataCenter.Instance.MyPlayerMsg?.BasicData is not { FacebookId: not 0 })
			SetHeadSculpture(HeadSculpture.Instance!.myHeadRt);
		else
			SetHeadSculpture(Player.GetMyPlayer()?.Profile.BasicData?.HeadIcon ?? "");
	}

	void ShowOppHead()
	{
		if (string.IsNullOrEmpty(Player.GetOppPlayer()?.Profile.BasicData?.HeadIcon))
			SetHeadSculpture(ResourceManager.Instance.Load<Texture>("UI/Icons/Icon_AvatarMale1"));
		else
			SetHeadSculpture(HeadSculpture.Instance!.oppHeadRt);
	}
}
