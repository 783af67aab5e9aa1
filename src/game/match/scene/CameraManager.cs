using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Knows the scene's cameras by their names and decides which of them are on.</summary>
public sealed partial class CameraManager : MonoBase, IGameMessageReceiver
{
	/// <summary>A camera's node is named after its kind.</summary>
	public enum CameraType
	{
		None, ShootCamera, KeeperCamera, UICamera, PreviewCamera, MyPlayerCamera, OppPlayerCamera, Back3DCamera, HighPolyCamera,
		FreedomCamera, ChestCamera, WindCamera, ReplayCamera, ReplayCamera1, ReplayCamera2, ReplayCamera3, ReplayCamera4, ReplayCamera5,
		MatchCamera, LineCamera, LotteryCamera,
	}

	/// <summary>Cameras that draw only one thing, over the picture of another.</summary>
	static readonly Dictionary<string, string> overlayLayers = new()
	{
		[nameof(CameraType.LineCamera)] = Layers.ForeGround,
		[nameof(CameraType.WindCamera)] = Layers.Wind,
	};

	readonly List<Camera> allCamera = [];
	readonly Dictionary<CameraType, Camera> cameraDic = [];
	readonly List<Camera> curSceneCams = [];
	RenderTexture? oppPlayerTexture;

	/// <summary>The one that the scene holds; null before it stands there.</summary>
	public static CameraManager? Instance { get => instance.Live(); private set => instance = value; }

	static CameraManager? instance;

	/// <summary>The last one that a switch turned on.</summary>
	[NoCopy]
	public Camera? CurrentCamera { get; private set; }

	public Camera? ShootCamera => GetCamera(CameraType.ShootCamera);

	public Camera? KeeperCamera => GetCamera(CameraType.KeeperCamera);

	public Camera? LotteryCamera => GetCamera(CameraType.LotteryCamera);

	public Animator? ShooterCameraAnimator => ShootCamera?.Get<Animator>();

	public Animator? KeeperCameraAnimator => KeeperCamera?.Get<Animator>();

	protected override void OnCreated() => Instance = this;

	/// <summary>Finds the cameras of the loaded scenes and leaves only that of the screens on.</summary>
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
		if (cameraDic.TryGetValue(cameraType, out var known))
		{
			if (!known.Gone)
				return known;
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

	/// <summary>Turns these on and all others off but those of the screens and the wind. The last one found becomes the current one.</summary>
	public void SwitchCamera(params CameraType[] cameras)
	{
		CheckCamera();
		LogicSteps.Cut();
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

	/// <summary>Those that are on and draw the scene. The list is the same each time.</summary>
	public List<Camera> CurSceneCameras
	{
		get
		{
			curSceneCams.Clear();
			curSceneCams.AddRange(allCamera.Where(c => c.Enabled && !c.Gone && c.Node.Active && c.Node.Tag == Tags.ThreeDSsceneCamera));
			return curSceneCams;
		}
	}

	/// <summary>Gets the picture of the opponent in his window.</summary>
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
