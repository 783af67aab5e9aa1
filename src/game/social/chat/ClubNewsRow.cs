using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A chat message about an event in the club.</summary>
public sealed class ClubNewsRow : ChatRow
{
	protected override void Show(IHaveSendTime message, string text, Vector2 size) => this.ReplaceText("contentText", text);
}
