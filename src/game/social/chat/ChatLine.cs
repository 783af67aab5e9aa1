using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A chat message with the sender's portrait.</summary>
public sealed class ChatLine : ChatRow
{
	static readonly Vector2 bubblePadding = new(69, 36), emojiBubble = new(165, 150);

	/// <summary>How much taller a chat message is than its text, in canvas units.</summary>
	public const float Padding = 102;

	/// <summary>The height of a chat message that consists of an emoji, in canvas units.</summary>
	public const float EmojiHeight = 204;

	protected override void Show(IHaveSendTime message, string text, Vector2 size)
	{
		var (id, name, club, icon, type, looks) = message switch
		{
			ChatMsg m => (m.UserId, m.Name, m.ClubName, m.HeadIcon, m.ContentType, m.Appearances),
			ClubChatMsg m => (m.UserId, m.Name, "", m.HeadIcon, m.ContentType, m.Appearances),
			_ => default,
		};
		var contentText = Node.Get<Text>("ChatContentText")!;
		var emoji = Node.Get<Image>("EmojiImage")!;
		(contentText.Node.Active, emoji.Node.Active) = (type == ChatContentType.Text, type == ChatContentType.Emoji);
		if (type == ChatContentType.Text)
			contentText.Value = text;
		else
			emoji.Sprite = SpritePool.Instance.GetSprite("UI/Emoji/" + text);
		Node.FindChildRecursive("Chat_Bg")!.Rect!.Size = type == ChatContentType.Text ? size + bubblePadding : emojiBubble;
		HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("headimage")!, icon, id, looks);
		// The player's own messages have no header.
		if (id == DataCenter.Instance.MyId)
			return;
		this.ReplaceText("MyNameText", string.IsNullOrEmpty(club) ? name : $"{name} [{EscapeMarkup(club)}]");
		this.ReplaceText("TimeText", TimeHelper.GetTimeSpanStr(message.SendTime));
		Node.Get<Button>("Head")?.SetClick(() => Game.Instance.SendExternalMsg(new PlayerDetailedInfoMsg { UserId = id }));
	}
}
