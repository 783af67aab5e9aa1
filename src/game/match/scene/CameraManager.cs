using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Finds the cameras of the scene by name and switches between them.</summary>
public sealed partial class CameraManager : MonoBase, IGameMessageReceiver
{
	/// <summary>The cameras of the scene. The game finds them by name, so each value must have the same name as the camera's node.</summary>
	public enum CameraType
	{
		None, ShootCamera, KeeperCamera, UICamera, PreviewCamera, MyPlayerCamera, OppPlayerCamera, Back3DCamera, HighPolyCamera,
		FreedomCamera, ChestCamera, WindCamera, ReplayCamera, ReplayCamera1, ReplayCamera2, ReplayCamera3, ReplayCamera4, ReplayCamera5,
		MatchCamera, LineCamera, LotteryCamera,
	}

	/// <summary>Cameras that draw only a single layer on top of another camera's image.</summary>
	static readonly Dictionary<string, string> overlayLayers = new()
	{
		[nameof(CameraType.LineCamera)] = Layers.ForeGround,
		[nameof(CameraType.WindCamera)] = Layers.Wind,
	};

	readonly List<Camera> allCamera = [];
	readonly Dictionary<CameraType, Camera> cameraDic = [];
	readonly List<Camera> curSceneCams = [];
	RenderTexture? oppPlayerTexture;

	/// <summary>The camera manager in the scene, or null before the scene is loaded.</summary>
	public static CameraManager? Instance { get => instance.Live(); private set => instance = value; }

	static CameraManager? instance;

	/// <summary>The last camera that was switched on.</summary>
	[NoCopy]
	public Camera? CurrentCamera { get; private set; }

	public Camera? ShootCamera => GetCamera(CameraType.ShootCamera);

	public Camera? KeeperCamera => GetCamera(CameraType.KeeperCamera);

	public Camera? LotteryCamera => GetCamera(CameraType.LotteryCamera);

	public Animator? ShooterCameraAnimator => ShootCamera?.Get<Animator>();

	public Animator? KeeperCameraAnimator => KeeperCamera?.Get<Animator>();

	protected override void OnCreated() => Instance = this;

	/// <summary>Finds all cameras in the loaded scenes, and turns off all but the user interface camera.</summary>
	protected override void OnStarted()
	{
		foreach (var node in Node.Tree())
			node.Active = true;
		allCamera.Clear();
		allCamera.AddRange(World.All<Camera>().Where(c => c.Node.ActiveInTree && c.Node.Name != "LoadCamera"));
		foreach (var camera in allCamera)
		{
			camera.Enabled = camera.Node.Name == nameof(CameraType.UICamera);
			camera.BlursStadium = camera.Node.Name is nameof(CameraType.Back3DCamera) or nameof(CameraType.MatchCamera);
			if (overlayLayers.TryGetValue(camera.Node.Name, out var layer))
				(camera.Layers, camera.Depth) = ([layer], 1);
		}
		CameraMoves.AddAnimations(allCamera);
		GetCamera(CameraType.Back3DCamera)?.Node.GetOrAdd<Back3DCamera>();
	}

	public Camera? GetCamera(CameraType cameraType)
	{
		allCamera.RemoveAll(static c => c.Gone);
		if (cameraDic.TryGetValue(cameraType, out var cached))
		{
			if (!cached.Gone)
				return cached;
			cameraDic.Remove(cameraType);
		}
		foreach (var camera in allCamera)
			if (camera.Node.Name == Enum.GetName(cameraType))
				return cameraDic[cameraType] = camera;
		return null;
	}

	public void AddCamera(Camera camera)
	{
		if (allCamera.Contains(camera))
			return;
		allCamera.Add(camera);
		if (Enum.TryParse<CameraType>(camera.Node.Name, out var type))
			cameraDic[type] = camera;
	}

	/// <summary>Switches the given cameras on and all others off, except for the user interface and wind cameras.</summary>
	public void SwitchCamera(params CameraType[] cameras)
	{
		CheckCamera();
		LogicFrame.SkipInterpolation();
		foreach (var camera in allCamera)
			if (camera.Node.Name is not (nameof(CameraType.UICamera) or nameof(CameraType.WindCamera)))
				camera.Enabled = false;
		foreach (var type in cameras)
			if (GetCamera(type) is { } camera)
			{
				camera.Enabled = true;
				CurrentCamera = camera;
			}
	}

	public void OpenCamera(CameraType cameraType)
	{
		CheckCamera();
		if (GetCamera(cameraType) is { } camera)
			camera.Enabled = true;
	}

	public void CloseCamera(CameraType cameraType)
	{
		if (GetCamera(cameraType) is { } camera)
			camera.Enabled = false;
	}

	public bool IsCameraOpen(CameraType cameraType) => GetCamera(cameraType) is { Active: true };

	public void CloseAllCamera()
	{
		foreach (var camera in allCamera)
			camera.Enabled = false;
	}

	public List<Camera> GetAllCamera() => allCamera;

	/// <summary>The active cameras that draw the scene. The next call changes the returned list, so don't store it.</summary>
	public List<Camera> CurSceneCameras
	{
		get
		{
			curSceneCams.Clear();
			curSceneCams.AddRange(allCamera.Where(c => c.Enabled && !c.Gone && c.Node.Active && c.Node.Tag == Tags.ThreeDSsceneCamera));
			return curSceneCams;
		}
	}

	/// <summary>The texture that shows another player's character in their profile window.</summary>
	public RenderTexture oppPlayerCmaTexture => oppPlayerTexture ??= Application.GetGraphicsQuality() switch
	{
		1 => new(308, 512) { Name = "opp_player_texture" },
		2 => new(462, 768) { Name = "opp_player_texture" },
		_ => new(617, 1024) { Name = "opp_player_texture" },
	};

	static float FieldOfViewForWidth(float fieldOfView, float aspect) =>
		2 * MathF.Atan(MathF.Tan(fieldOfView * MathF.PI / 360) * aspect * Screen.Height / Screen.Width) * 180 / MathF.PI;

	public void CheckCamera()
	{
		if (allCamera.RemoveAll(static c => c.Gone) == 0)
			return;
		Log.Error("cameras have null,debug all camera name");
		Log.Error(string.Concat(allCamera.Select(c => c.Node.Name)));
	}
}
