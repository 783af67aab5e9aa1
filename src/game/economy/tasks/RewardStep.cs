/*
 * Draws one reward step in the look of its state. The Show overload for an Attachment looks up the
 * image and count, then passes them to the other overload, which does all the drawing. Parts that
 * are missing from the node are skipped, so layouts can leave some out.
 */
using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A step of a task or of the winning streak, with the required progress and the reward.</summary>
public sealed class RewardStep : Component
{
	public enum State
	{
		Pending, Ready, Collected,

		/// <summary>
		/// Shares the frame and text colour of Pending, but its reward image is faded and gray.
		/// </summary>
		Declined,
	}

	static readonly Colour reachedColour = Colour.Parse("#FFE28A"), pendingColour = Colour.Parse("#A9C0D4");

	public Image? Ground { get; set; }

	public Text? StepText { get; set; }

	public Node? Tick { get; set; }

	public void Show(int step, Attachment reward, State state)
	{
		var look = GiftLook.Of(reward.GlobalId, reward.Count);
		// A single item needs no number, and the empty count also hides the background behind it.
		Show(step, look.ImagePath, reward.Count == 1 ? "" : look.Count, state);
	}

	public void Show(int step, string imagePath, string count, State state)
	{
		var colour = state switch { State.Collected => "green", State.Ready => "gold", _ => "off" };
		if (Ground != null)
			Ground.Sprite = ResourceManager.Instance.Load<Sprite>("UI/kit/skill-" + colour);
		UITools.SetTextOrNull(StepText, step.ToString(CultureInfo.CurrentCulture));
		if (StepText != null)
			StepText.Colour = state is State.Pending or State.Declined ? pendingColour : reachedColour;
		GiftHelper.Show(Node, "RewardImage", imagePath);
		if (Node.Get<Image>("RewardImage") is { } image)
			(image.Alpha, image.Gray) = (state is State.Collected or State.Declined ? 0.4f : 1, state == State.Declined ? 1 : 0);
		this.ReplaceText("RewradNum", count);
		// The pattern covers both states, so an empty count hides the background in either of
		// them.
		if (Node.FindChildRecursive("Count") is { } countBackground)
			countBackground.Active = count != "" && state is State.Pending or State.Ready;
		if (Tick != null)
			Tick.Active = state == State.Collected;
		if (Get<Pulse>() is { } pulse)
			pulse.Enabled = state == State.Ready;
	}
}
