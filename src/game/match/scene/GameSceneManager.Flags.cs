using System.Collections;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Shows flags and camera flashes among the spectators.
partial class GameSceneManager
{
	/// <summary>
	/// The height of the lowest seat that can have a flag, in metres. Flags on lower seats would cover the advertising boards.
	/// </summary>
	const float MinSeatHeight = 2;

	const int FlagsAtOnce = 5;

	readonly List<Node> flags = [];
	readonly List<Particles> flashLights = [];
	readonly List<Vector3> freeSeats = [];
	Node? flagRoot;
	Texture? flagTexture;
	Routine? flagRoutine;
	Timer? closeLightTimer, flashLightTimer;

	Node FlagRoot => flagRoot.Live() ?? (flagRoot = Node.Create("FlagRoot"));

	/// <summary>Returns how many flags or camera flashes to show: 10, 30 or 50, depending on the graphics quality.</summary>
	static int GetFlagOrFlashCount() => Application.GetGraphicsQuality() is >= 1 and <= 3 and var quality ? 20 * quality - 10 : 0;

	public void ReciveMessage(IMessage message)
	{
		if (message.OpCode() != OPCODE_GAME.MsgSwitchScene)
			return;
		var notice = (ClientInnerMsg)message;
		string oldScene = notice.Get<string>("preSceneName") ?? "", newScene = notice.Get<string>("nowSceneName") ?? "";
		if (Dummys.Instance.bigFlagObj is { } bigFlag)
			bigFlag.Active = !IsPveScene(newScene);
		ActiveFlag(!IsPveScene(newScene));
		if (Game.Instance.GameType is GAME_TYPE.GAME_PVE or GAME_TYPE.GAME_GUID || !newScene.Contains("Art"))
			return;
		var seatsChanged = oldScene.Contains("Art") && GetDummy(oldScene) != GetDummy(newScene);
		if (seatsChanged)
		{
			freeSeats.Clear();
			RandomPlaceFlag();
		}
		ReplaceTexture(uint.Parse(newScene[^2..]));
		if (seatsChanged)
			RandomPlaceFlashLight();
	}

	/// <summary>Shows or hides all flags and camera flashes.</summary>
	public void ActiveFlag(bool active)
	{
		if (flagRoot.Live() is { } root)
			root.Active = active;
	}

	/// <summary>Applies a stadium's flag texture to all flags.</summary>
	public void ReplaceTexture(uint stadiumId)
	{
		if (!DebugViewManagaer.Instance.ShowStadium)
			return;
		var stadium = DataCenter.Instance.AllStadiumsData.Stadiums.FirstOrDefault(s => s.Id == stadiumId);
		if (stadium == null || Assets.Load<Texture>("Flags/" + stadium.FlagTexture) is not { } texture)
			return;
		flagTexture = texture;
		BuildAvatarCharacter.ReplaceTexture(Dummys.Instance.bigFlagObj, texture);
		foreach (var flag in flags)
			BuildAvatarCharacter.ReplaceTexture(flag.Child("flag"), texture);
	}

	/// <summary>Moves all flags to random seats in the stadium, where they appear gradually.</summary>
	public void RandomPlaceFlag()
	{
		if (!DebugViewManagaer.Instance.ShowStadium)
			return;
		var count = GetFlagOrFlashCount();
		flags.RemoveAll(static f => f.Gone);
		ResizePool(flags, count, MakeFlag, static f => f.Destroy());
		ReplaceTexture((uint)DataCenter.Instance.enterStadiumId);
		MonoHelper.StopRoutine(flagRoutine);
		flagRoutine = MonoHelper.StartRoutine(PlaceFlags(PickSeats(count)));
	}

	static void ResizePool<T>(List<T> pool, int count, Func<T?> make, Action<T> destroy) where T : class
	{
		for (; pool.Count > count; pool.RemoveAt(pool.Count - 1))
			destroy(pool[^1]);
		while (pool.Count < count && make() is { } item)
			pool.Add(item);
	}

	Node? MakeFlag()
	{
		if (Assets.Spawn("GamePlay/Flag", FlagRoot) is not { } flag)
			return null;
		flag.Active = false;
		foreach (var renderer in flag.AllBelow<MeshRenderer>())
		{
			renderer.IsScenery = true;
			// Remove the flag's vertex colours. They contain shading, but the stadium's shader would treat them as the colour of the surface.
			foreach (var part in renderer.Mesh!.Parts)
				part.Colours = null;
		}
		BuildAvatarCharacter.ReplaceTexture(flag.Child("flag"), flagTexture);
		if (Assets.Load<GlbFile>("GamePlay/Flag")?.Clips is [var wave, ..])
		{
			var animator = flag.Add<Animator>();
			animator.SetClip(wave.Name, wave with { Loop = true });
			animator.Play(wave.Name, Chance.Visual.NextSingle());
			flag.Add<SelfAnimator>();
		}
		return flag;
	}

	IEnumerator PlaceFlags(List<Vector3> seats)
	{
		foreach (var flag in flags)
			flag.Active = false;
		for (var i = 0; i < seats.Count && i < flags.Count; i++)
		{
			flags[i].Position = seats[i];
			if (i % FlagsAtOnce < FlagsAtOnce - 1)
				continue;
			for (var index = i - FlagsAtOnce + 1; index <= i; index++)
				flags[index].Active = true;
			yield return Wait.Seconds(1);
		}
	}

	/// <summary>Chooses random seats. No seat is chosen twice until all have been used.</summary>
	List<Vector3> PickSeats(int count)
	{
		if (freeSeats.Count == 0)
			freeSeats.AddRange(SpectatorManager.Instance.SpectatorPos);
		List<Vector3> picked = [];
		while (picked.Count < count && freeSeats.Count > 0)
			if (CoordinateSysExt.RandomGetAndRemove(freeSeats) is { Y: > MinSeatHeight } seat)
				picked.Add(seat);
		return picked;
	}

	public void RandomPlaceFlashLight()
	{
		if (!DebugViewManagaer.Instance.ShowStadium)
			return;
		var count = GetFlagOrFlashCount();
		flashLights.RemoveAll(static f => f.Gone);
		ResizePool(flashLights, count, MakeFlash, static f => f.Node.Destroy());
		var seats = PickSeats(count);
		for (var i = 0; i < seats.Count && i < flashLights.Count; i++)
			flashLights[i].Node.Position = seats[i] + new Vector3(0, 2, 0);
		Timer.Cancel(closeLightTimer);
		Timer.Cancel(flashLightTimer);
		Flash();
	}

	Particles? MakeFlash()
	{
		if (Assets.Spawn("Effects/package/shanguangdeng", FlagRoot) is not { } flash)
			return null;
		flash.Active = false;
		flash.LocalScale = new(5);
		return flash.Get<Particles>();
	}

	/// <summary>Lets the cameras of random spectators flash every three seconds.</summary>
	void Flash()
	{
		if (flashLights.Count == 0)
			return;
		var flashing = Enumerable.Range(0, flashLights.Count / 5).Select(_ => CoordinateSysExt.RandomGet(flashLights))
			.Where(f => f is { Gone: false }).ToArray();
		foreach (var flash in flashing)
		{
			flash!.Node.Active = true;
			flash.Play();
		}
		closeLightTimer = Timer.Register(1, () =>
		{
			foreach (var flash in flashing)
				flash!.Stop();
			flashLightTimer = Timer.Register(2, Flash, useRealTime: true);
		});
	}
}
