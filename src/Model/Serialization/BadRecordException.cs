namespace Kelthorn.Serialization;

/// <summary>Bytes that are no record of the kind asked for: damaged, cut, or made to do harm. Reading never fails in another way.</summary>
public sealed class BadRecordException(string message, Exception? cause = null) : Exception(message, cause);
