# Sourced by ./play, ./test and ./bench: installs the native libraries that are missing.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

# Services start without a HOME, but the system knows that of their account. Where it can't be used, the SDK still insists on one for itself.
[ -d "${HOME:-}" ] || { unset HOME; export HOME=~; }
[ -w "$HOME" ] || { export DOTNET_CLI_HOME=${TMPDIR:-/tmp}/tumblecrown-home; mkdir -p "$DOTNET_CLI_HOME"; }

packages=(libluajit-5.1-2 lua-cjson lua-lpeg lua-socket libgl1 libgl1-mesa-dri libasound2 bc)

# Newer systems have some of them under a name with a suffix (libasound2t64).
known=$(dpkg-query -W -f '<${Package} ${db:Status-Status}>' "${packages[@]}" "${packages[@]/%/t64}" 2>/dev/null || true)
missing=()
for package in "${packages[@]}"; do
  [[ $known = *"<$package installed>"* || $known = *"<${package}t64 installed>"* ]] || missing+=("$package")
done

if [ ${#missing[@]} -gt 0 ]; then
  echo "Installing: ${missing[*]}"
  as_root=; [ "$(id -u)" = 0 ] || as_root=sudo
  export DEBIAN_FRONTEND=noninteractive
  $as_root apt-get update -qq
  $as_root apt-get install -y -qq --no-install-recommends "${missing[@]}" > /dev/null
fi

command -v dotnet > /dev/null || { echo "The .NET 10 SDK is needed: no 'dotnet' on the path." >&2; exit 1; }

# Builds a project and says nothing unless it fails. Two programs started at once take turns.
build() {
  local output
  output=$(flock -o tools/setup.sh dotnet "${2:-build}" "$1" -c Release --nologo -v quiet -clp:ErrorsOnly) || { echo "$output" >&2; exit 1; }
}

# The same for a program, but only when a source is newer than it: asking the build takes longer than starting the game. Of two that are started at
# once, the second finds what the first has built.
build_program() {
  local project=$1 program=$2 began
  exec 9< "$project"
  flock 9
  if [ ! -f "$program" ] || [ -n "$(find src/*/* Directory.* -name bin -prune -o -name obj -prune -o -newer "$program" -print -quit)" ]; then
    [ -f "$program" ] || echo "Building the game. Only the first time takes a minute or two." >&2
    began=$(date +%s.%N)
    build "$project" publish 9<&-
    # What is edited during the build counts as newer.
    touch -d "@$began" "$program"
  fi
  exec 9<&-
}
