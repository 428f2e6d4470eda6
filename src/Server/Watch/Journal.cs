using System.Net;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>
/// Log for the server operator. Repeated errors and refused connections or calls are only counted, because there can be thousands of them.
/// <see cref="WriteCounts"/> logs the totals.
/// </summary>
/// <param name="output">Callback that receives each log line, or null to discard the log.</param>
internal sealed class Journal(Action<LogLevel, string>? output)
{
    /// <summary>Maximum number of IP addresses for which refusals are counted. This limits memory use.</summary>
    private const int MaxAddresses = 10_000;

    private readonly Lock sync = new();
    private readonly Dictionary<string, RepeatedError> errors = [];
    private readonly Dictionary<string, int> refusalsByReason = [];
    private readonly Dictionary<IPAddress, int> refusalsByAddress = [];

    public void Write(string text, LogLevel level = LogLevel.Information) => output?.Invoke(level, text);

    /// <summary>
    /// Logs the first error of each kind. Repeated errors of the same kind are only counted, for <see cref="WriteCounts"/>.
    /// </summary>
    public void AddError(LogLevel level, string kind, string text)
    {
        lock (sync)
        {
            if (errors.TryGetValue(kind, out var known))
            {
                known.Repetitions++;
                return;
            }
            errors[kind] = new(level, text);
        }
        Write(text, level);
    }

    public void CountRefusal(string reason, IPAddress? address)
    {
        lock (sync)
        {
            refusalsByReason[reason] = refusalsByReason.GetValueOrDefault(reason) + 1;
            if (address is null) return;
            bool canCount = refusalsByAddress.Count < MaxAddresses || refusalsByAddress.ContainsKey(address);
            if (canCount) refusalsByAddress[address] = refusalsByAddress.GetValueOrDefault(address) + 1;
        }
    }

    /// <summary>
    /// Logs the number of errors and refused connections since the previous call. Errors that haven't recurred since then are forgotten, so
    /// their next occurrence is logged immediately.
    /// </summary>
    public void WriteCounts()
    {
        lock (sync)
        {
            foreach (var (kind, error) in errors.ToArray())
            {
                if (error.Repetitions == 0) errors.Remove(kind);
                else Write($"Occurred again ({error.Repetitions}x): {error.Text}", error.Level);
                error.Repetitions = 0;
            }

            if (refusalsByReason.Count == 0) return;
            var reasons = refusalsByReason.OrderByDescending(static it => it.Value).Select(static it => $"{it.Value} ({it.Key})");
            string mostRefused = refusalsByAddress.Count == 0 ? "" : $"; most often from {refusalsByAddress.MaxBy(static it => it.Value).Key}";
            Write($"Refused: {string.Join(", ", reasons)}{mostRefused}", LogLevel.Warning);
            refusalsByReason.Clear();
            refusalsByAddress.Clear();
        }
    }

    private sealed class RepeatedError(LogLevel level, string text)
    {
        public LogLevel Level => level;

        public string Text => text;

        /// <summary>How many times the error has occurred again since it was last logged.</summary>
        public int Repetitions { get; set; }
    }
}
