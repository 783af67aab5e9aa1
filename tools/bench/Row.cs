namespace Bench;

/// <summary>A line of the results, which the benchmark prints as a table.</summary>
/// <param name="Note">Additional details about the measurement</param>
sealed record Row(string Name, string Measured, string Budget = "", string Note = "")
{
	/// <param name="format">The number format with its unit, for example "0.0 ms"</param>
	public static Row AtMost(string name, double measured, double budget, string format, string note = "") =>
		new(name, measured.ToString(format), Verdict(measured <= budget, $"<= {budget.ToString(format)}"), note);

	public static Row AtLeast(string name, double measured, double budget, string format, string note = "") =>
		new(name, measured.ToString(format), Verdict(measured >= budget, $">= {budget.ToString(format)}"), note);

	static string Verdict(bool met, string budget) => $"{budget,-12}{(met ? "met" : "MISSED")}";

	public override string ToString() => $"  {Name,-48}{Measured,12}   {Budget,-20}{Note}".TrimEnd();
}
