using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

partial class CameraManager
{
	public void ReciveMessage(IMessage message)
	{
	}

	public void ResetCameraState(CameraType cameraType)
	{
	}
}
