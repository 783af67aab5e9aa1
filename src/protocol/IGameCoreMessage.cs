using Google.Protobuf;

namespace Zt4Proto;

/// <summary>A match command that belongs to one logic frame of the round.</summary>
public interface IGameCoreMessage : IMessage
{
	uint FrameId { get; set; }
}
