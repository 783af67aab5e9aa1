using Google.Protobuf;

namespace Zt4Proto;

/// <summary>A match command that belongs to one logic frame of the round. With this mark alone only the other player's game hears it, a quarter of a second later.</summary>
public interface IGameCoreMessage : IMessage
{
	uint FrameId { get; set; }
}
