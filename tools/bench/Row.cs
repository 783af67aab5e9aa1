namespace Bench;

/// <summary>One line of the table.</summary>
/// <param name="Note">what the figure was made of</param>
sealed record Row(string What, string Measured, string Budget = "", string Note = "")
{
	/// <param name="format">of both numbers, with their unit: "0.0 ms"</param>
	public static Row AtMost(string what, double measured, double budget, string format, string note = "") =>
		new(what, measured.ToString(format), Verdict(measured <= budget, $"<= {budget.ToString(format)}"), note);

	public static Row AtLeast(string what, double measured, double budget, string format, string note = "") =>
		new(what, measured.ToString(format), Verdict(measured >= budget, $">= {budget.ToString(format)}"), note);

	static string Verdict(bool kept, string budget) => $"{budget,-12}{(kept ? "kept" : "MISSED")}";

	public override string ToString() => $"  {What,-48}{Measured,12}   {Budget,-20}{Note}".TrimEnd();
}
