# Sourced by ./play, ./package, ./test and ./bench: installs what is missing.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
# The workload check wants to write beside the SDK, which only root can do, and reports "an issue" to everybody else at the first start.
export DOTNET_SKIP_WORKLOAD_INTEGRITY_CHECK=1

# Services start without a HOME, but the system knows that of their account. If it isn't writable, the SDK needs another one.
[ -d "${HOME:-}" ] || { unset HOME; export HOME=~; }
[ -w "$HOME" ] || { export DOTNET_CLI_HOME=${TMPDIR:-/tmp}/tumblecrown-home; mkdir -p "$DOTNET_CLI_HOME"; }

# The native libraries that the game needs, each with its package on Debian, Ubuntu and the like. A server (./play --serve) needs none.
needs=(
  libluajit-5.1.so.2=libluajit-5.1-2 libGL.so.1=libgl1 libasound.so.2=libasound2 libfribidi.so.0=libfribidi0 libthai.so.0=libthai0
  cjson.so=lua-cjson lpeg.so=lua-lpeg socket/core.so=lua-socket
)
[ "${1:-}" != --serve ] || needs=()

# Prints the path of a native library.
find_library() {
  local folder file
  for folder in /usr/lib /usr/lib64 /lib /lib64 /usr/lib/*-linux-gnu /usr/local/lib ${LD_LIBRARY_PATH+${LD_LIBRARY_PATH//:/ }}; do
    for file in "$folder/$1" "$folder/lua/5.1/$1"; do
      if [ -e "$file" ]; then echo "$file"; return; fi
    done
  done
  return 1
}

missing=()
for need in "${needs[@]}"; do
  find_library "${need%=*}" > /dev/null || missing+=("${need#*=}")
done
# The last two are only for scripts of others: if nothing else is missing, the game starts without them.
case ${0##*/}:${missing:-} in test:* | package:*) ;; *:lua-lpeg | *:lua-socket) missing=() ;; esac
# Programs: the SDK, and what the script that sources this one names in `programs`.
for need in dotnet=dotnet-sdk-10.0 ${programs:-}; do
  command -v "${need%=*}" > /dev/null || missing+=("${need#*=}")
done

install_missing() {
  local as_root= package packages=()
  command -v apt-get > /dev/null || return
  [ "$(id -u)" = 0 ] || { as_root=sudo; command -v sudo > /dev/null || return; }
  echo "Installing: ${missing[*]}"
  $as_root apt-get update -qq || return
  for package in "${missing[@]}"; do
    # Newer systems have some of them under a name with a suffix (libasound2t64).
    if apt-cache show "${package}t64" > /dev/null 2>&1; then package+=t64; fi
    # Ubuntu has the SDK, Debian hasn't.
    if apt-cache show "$package" > /dev/null 2>&1; then packages+=("$package"); fi
  done
  [ ${#packages[@]} = 0 ] || $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${packages[@]}" > /dev/null || return
  [ ${#packages[@]} = ${#missing[@]} ]
}

# The libraries may still be in other folders, so this isn't fatal.
if [ ${#missing[@]} -gt 0 ] && ! install_missing; then
  echo "Please install these, if your system doesn't have them under other names: ${missing[*]}" >&2
fi

command -v dotnet > /dev/null || { echo "The .NET 10 SDK is needed, but there is no 'dotnet' on the path: https://dotnet.microsoft.com/download" >&2; exit 1; }

# Announces the first build, which takes long: the given file is only missing before it.
announce() {
  [ -f "$1" ] || echo "Building $2. Only the first time takes a minute or two." >&2
}

# Builds a project, with output only if it fails. If two programs are started at once, their builds run one after the other.
build() {
  local output
  # In a path, MSBuild would interpret these characters: %41 as an A, ; as the end.
  case $PWD in
    *%[[:xdigit:]][[:xdigit:]]* | *[\;:*?\"\|\\]* | *@\(*)
      echo "The SDK can't build in a folder with % ; : * ? \" | \\ or @( in its path. Please rename it: $PWD" >&2
      exit 1 ;;
  esac
  output=$(flock -o tools/setup.sh dotnet "${2:-build}" "$1" -c "${3:-Release}" --nologo -v quiet -clp:ErrorsOnly) || { echo "$output" >&2; exit 1; }
}

# Builds a program, but only if a source is newer than it, since even a build without changes takes longer than starting the game. If two are
# started at once, the second one uses what the first has built.
build_program() {
  local project=$1 program=$2 began
  exec 9< "$project"
  flock 9
  if [ ! -f "$program" ] || [ -n "$(find src/*/* Directory.* -name bin -prune -o -name obj -prune -o -newer "$program" -print -quit)" ]; then
    announce "$program" "the game"
    # After an update the window takes a while to appear, too.
    [ ! -f "$program" ] || echo "Building what has changed." >&2
    began=$(date +%s.%N)
    build "$project" publish Play 9<&-
    # What is edited during the build counts as newer.
    touch -d "@$began" "$program"
  fi
  exec 9<&-
  # For the log. In the program itself it would need a build after each commit. Without git or a repository the file is empty.
  git --git-dir=.git rev-parse --short HEAD 2> /dev/null > "${program%/*}/commit.txt" || true
}
