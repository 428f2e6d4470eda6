namespace Kelthorn.Tools.Odds;

/// <summary>How often something was promised, and how often it came.</summary>
internal sealed class Tally
{
    private double promised, variance;
    private int openings, found;

    public double Promised => promised / openings;

    public double Found => (double)found / openings;

    /// <summary>Between the two, in standard deviations. Without luck nothing may differ.</summary>
    public double Deviation => Math.Abs(found - promised) is var difference && difference < 1e-6 * openings ? 0 : difference / Math.Sqrt(variance);

    /// <param name="chance">As it was told right before.</param>
    public void Add(double chance, bool isFound)
    {
        openings++;
        promised += chance;
        variance += chance * (1 - chance);
        if (isFound) found++;
    }
}
