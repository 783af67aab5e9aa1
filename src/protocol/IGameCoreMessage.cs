using Google.Protobuf;

namespace Zt4Proto;

/// <summary>
/// A match command, which takes effect in a certain logic frame. By default, it only affects the opponent's client, a quarter of a second
/// after it was sent.
/// </summary>
public interface IGameCoreMessage : IMessage
{
	uint FrameId { get; set; }
}
