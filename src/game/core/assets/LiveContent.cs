using Common;
using Engine;

namespace ZT4.Client;

/// <summary>Shows what designers save while the game runs: texts, tuning values, pictures, and screens outside a match.</summary>
static class LiveContent
{
	public static void Apply(string[] files)
	{
		Log.Info($"Read anew: {string.Join(", ", files)}");
		Assets.Refresh();
		ResourceManager.Instance.Forget();
		try
		{
			if (Any("DataDesign/MTF"))
				TextManager.Instance.LoadHintTexts(TextManager.Instance.currentLangType);
			if (Any("GameConfigurations"))
				GameConfigurations.Instance.Reload();
			if (Any("UI") && !FrameManager.Instance.InBattle && ViewManager.Instance.CurrentViewID is { Length: > 0 } view)
				ViewManager.Instance.SwitchView(view);
		}
		catch (Exception e)
		{
			Log.Error($"Not taken over: {e.Message}");
		}

		bool Any(string start) => files.Any(f => f.StartsWith(start));
	}
}
