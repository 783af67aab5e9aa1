using Google.Protobuf;

namespace Zt4Proto;

/// <summary>
/// A match command: a message that takes effect in a specific logic frame. By default, only the opponent's client executes it, a quarter of
/// a second after it was sent.
/// </summary>
public interface IGameCoreMessage : IMessage
{
	uint FrameId { get; set; }
}
