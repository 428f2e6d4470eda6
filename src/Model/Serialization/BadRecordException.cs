namespace Kelthorn.Serialization;

/// <summary>
/// Thrown when bytes don't contain a valid record of the expected type, because they are damaged, incomplete or malicious. Reading such
/// bytes never throws any other exception.
/// </summary>
public sealed class BadRecordException(string message, Exception? cause = null) : Exception(message, cause);
