using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

// Where the keeper is sent, and how he gets there.
partial class Player
{
	static SGKeepingParams EmptyDive() => new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };

	/// <summary>A tap on the goal.</summary>
	/// <param name="screenPos">pixels from the lower left</param>
	public void DiveByClick(Vector2 screenPos)
	{
	}

	public void DiveByTouch(List<Vector2>? points)
	{
	}

	public void DiveByPrefectClick(SyncGKeepingCmdMsg paras) => Game.Instance.SendExternalMsg(paras);

	/// <summary>Dives now.</summary>
	public void DiveByParas(SGKeepingParams keepingParas)
	{
		var jump = new KeeperJumpMsg { KeepParas = keepingParas, Scale = 1 };
		OnKeeping?.Invoke(keepingParas);
		MessageDispatcher.Instance.DispatchMessage(jump);
		LastKeepingParams = keepingParas;
		haveOperateChance = false;
	}

	/// <param name="touch">pixels from the upper left</param>
	public void CnvTouchPointToDiveParams(List<Vector2> touch, SGKeepingParams paras)
	{
	}

	/// <summary>How the keeper reaches a point, as a person sends him.</summary>
	/// <param name="time">milliseconds</param>
	public void GetDiveParams(Vector3 touch3D, SGKeepingParams ret, out float time) => time = 0;

	/// <summary>How the keeper reaches a point, as a robot sends him.</summary>
	/// <param name="clamped">it lies further to the side than he can reach</param>
	public void GetDiveParams2(Vector3 touch3D, SGKeepingParams ret, out float time, out bool clamped) => (time, clamped) = (0, false);
}
